#pragma once
#include "ui/BaseController.h"

// What the daily quiz pays.
struct AnswerQuestionAwardController : EasyBaseController<class AnswerQuestionAwardView> {};
