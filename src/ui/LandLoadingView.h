#pragma once
#include "ui/LandLoadingController.h"
#include "ui/LoadingPanel.h"

class LandLoadingView : public EasyBaseView<LandLoadingController> {
 public:
  Ref<LoadingPanel> loadingPanel;

  void InitView() override;
  void LoadingAsyncFinish();                                 // the routine of the work calls it at its end
  void LoadFileFinish() { StartRoutine(FinishLoadFile()); }  // runs onComplete when this frame has been seen

 private:
  void StartLoading();
  Routine FinishLoadFile();
};
