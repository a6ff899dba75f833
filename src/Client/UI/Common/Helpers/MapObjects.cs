namespace UI;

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
