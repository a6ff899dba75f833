namespace UI;

/// <summary>Names the node that a template regards as its root.</summary>
public sealed class GetRootNode : Component
{
    public SceneObject? root;

    public SceneObject? GetRoot() => root;
}

/// <summary>Wired to a toggle, it hides its object while the toggle is on.</summary>
public sealed class ToggleActive : Component
{
    public void SetToggleActive(bool active) => SceneObject.Active = !active;
}

/// <summary>A mark that templates can carry.</summary>
public sealed class UIObjects : Component;

/// <summary>The parts of the level's board that a skin repaints, with their pictures, and the places where units appear.</summary>
public sealed class MapObjects : Component
{
    public SpriteRenderer[] compoundObjs = [], compoundDepthObjs = [], towerObjs = [], towerPedObjs = [];
    public SceneObject[] sceneBottoms = [];
    public SpriteRenderer? destoryAreaObj, bgObj;
    public SceneObject? waterParentObj;
    public Transform[]? HeroBorn, SoldierBorn;
    public Picture[]? compoundSp, compoundDepthSp, towerSp, towerPedSp, destoryAreaColor, bgSp;
}
