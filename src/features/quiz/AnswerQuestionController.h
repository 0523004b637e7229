#pragma once
#include "ui/BaseController.h"

// The daily quiz.
struct AnswerQuestionController : EasyBaseController<class AnswerQuestionView> {};
