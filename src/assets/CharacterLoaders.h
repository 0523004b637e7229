#pragma once
#include "assets/TemplateLoaders.h"

// Models of characters by their name ("M12", in a costume "M12S3", transformed "M12R"), with fallbacks: a costume that is
// missing shows the character's own model, and that one the default model. And the effects of skills.
namespace GameTool {
Routine LoadCharaterAsyncByPath(std::string modelName, TemplateAction callback, std::string defaultModel = "M2");
// Kept by a kind of the registry (BIGSHOW, SUIT).
Routine LoadCharaterAsyncByPathNoCache(ResType resType, int modelId, std::string modelName, TemplateAction callback,
                                       std::string defaultModel = "M2");
// Kept until ClearHenshinObjectByKey(manageKey).
Routine LoadHenshinCharaterAsyncByPathNoCache(int modelId, std::string modelName, TemplateAction callback,
                                              std::string manageKey, std::string defaultModel = "M2");
Rec<SceneObject> LoadCharaterByPath(const std::string& modelName);

// The model that stands for a costume: "M12" for "M12S3".
std::string ShowDefaultModelName(const std::string& path, int modelId);
std::string ShowDefaultModelName(const std::string& path);

// A transformation's front and back models with their controller. AfterLoad gets both; one that did not come is none.
Routine Henshin(std::string manageKey, int roleId, Ref<SceneObject> henshinParent,
                std::function<bool(int)> LoadContinue, Callback<Ref<SceneObject>, Ref<SceneObject>> AfterLoad);

// An effect of a skill, such as "Effects/skill/1030/normal/" and "skill_a_1030". The last two are still there.
Routine CheckLoadSkillAndLoad(std::string prefix, std::string effectName, TemplateAction AfterLoad);
Routine CheckLoadSkillAndLoadWithDelay(std::string prefix, std::string effectName, float delay,
                                       TemplateAction AfterLoad);
}  // namespace GameTool
