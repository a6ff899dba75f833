namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/Leader")] LevelLeader leader;
}

/// <summary>Portrait of the hero who leads the enemies.</summary>
public sealed class LevelLeader(SceneObject root) : LevelPart(root)
{
    [PopupField("Head/Icon")] Image icon;
    [PopupField("Name")] Text heroName;

    protected override void OnShown() => ShowLeader();

    [PopupEvent(TEventType.UpdateEnemySpriteCount)]
    void ShowLeader()
    {
        var hero = CH<CR8Hero>.I(Level.GetLevelHeroCfgId());
        rootObj.Active = hero != null;
        if (hero == null) return;

        UIHelper.SetImage(icon, hero.Icon1, "NewItem");
        heroName.Value = UIHelper.Pair(LocalizationMgr.Get("Level_leader"), LocalizationMgr.Get(hero.Name));
    }
}
