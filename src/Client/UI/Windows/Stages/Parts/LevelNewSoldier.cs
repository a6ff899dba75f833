namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/button_group/New_troop")] LevelNewSoldier newSoldier;
}

/// <summary>Presents the kind of soldier that can be drawn from this stage on.</summary>
public sealed class LevelNewSoldier(SceneObject root) : LevelPart(root)
{
    [PopupField("soldier_button")] SceneObject button;
    [PopupField("soldier_button/soldier")] Image picture;
    [PopupField("soldier_button/Red")] SceneObject red;

    /// <summary>The stage at which the player has looked at him.</summary>
    int presentedAt;

    static CArmy? NewArmy => CH<CArmy>.I(MetaConfig.New_Army_Show.Chunk(2).FirstOrDefault(pair => pair[0] == Stage)?[1] ?? 0);

    public override void OnPreparing() => RefreshNewArmyShow();

    protected override void OnLoad() => button.OnClick(() =>
    {
        presentedAt = Stage;
        red.Active = false;
        if (NewArmy is { } army)
            WndMgr.Show<UILevelSoliderInfo>(new UILevelSoliderInfoData { ArmyId = army.Id });
    });

    void RefreshNewArmyShow()
    {
        var army = IsSpecial ? null : NewArmy;
        rootObj.Active = army != null;
        red.Active = presentedAt != Stage;
        if (army != null) UICmpTools.SetSoldierPicture(picture, army.Picture);
    }
}
