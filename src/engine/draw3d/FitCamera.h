#pragma once

// The field of view with which a camera sees so many times as much from top to bottom: on a taller screen the same from
// side to side.
float TallerField(float field, float times);
