namespace UI;

public sealed class MapObjects : Component
{
    public SpriteRenderer[] compoundObjs = [], compoundDepthObjs = [], towerObjs = [], towerPedObjs = [];
    public SceneObject[] sceneBottoms = [];
    public SpriteRenderer? destoryAreaObj, bgObj;
    public SceneObject? waterParentObj;
    public Transform[]? HeroBorn, SoldierBorn;
    public Picture[]? compoundSp, compoundDepthSp, towerSp, towerPedSp, destoryAreaColor, bgSp;
}
