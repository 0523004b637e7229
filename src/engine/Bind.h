#pragma once
#include <string>
#include <vector>

class Component;
class SceneObject;

// Fills the fields of components from the objects below them. An object fills the field of its `field` name in the
// nearest component above that has fields; the search stops at nested views and rows, whose insides are theirs.
void BindFields(SceneObject& root, Component& component);
void BindAllFields(SceneObject& root);

// Required fields below this object that nothing fills, as "Class.field": for the check over all templates.
std::vector<std::string> MissingFields(SceneObject& root);
