namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/Battle/button_group/New_troop")] LevelNewSoldier newSoldier;
}

/// <summary>Introduces the soldier that can be drawn from this stage on.</summary>
public sealed class LevelNewSoldier(SceneObject root) : LevelPart(root)
{
    [PopupField("soldier_button")] SceneObject button;
    [PopupField("soldier_button/soldier")] Image picture;
    [PopupField("soldier_button/Red")] SceneObject red;

    /// <summary>Stage at which the player last viewed the new soldier.</summary>
    int viewedStage;

    static CArmy? NewArmy
    {
        get
        {
            // The list contains pairs of a stage and the soldier that it unlocks.
            foreach (var pair in MetaConfig.New_Army_Show.Chunk(2))
                if (pair is [var stage, var soldier] && stage == Stage) return CH<CArmy>.I(soldier);
            return null;
        }
    }

    public override void OnPreparing() => RefreshNewArmyShow();

    protected override void OnLoad() => button.OnClick(ShowSoldierInfo);

    void ShowSoldierInfo()
    {
        viewedStage = Stage;
        red.Active = false;
        if (NewArmy is { } army)
            WndMgr.Show<UILevelSoliderInfo>(new UILevelSoliderInfoData { ArmyId = army.Id });
    }

    void RefreshNewArmyShow()
    {
        var army = IsSpecial ? null : NewArmy;
        rootObj.Active = army != null;
        red.Active = viewedStage != Stage;
        if (army != null) UICmpTools.SetSoldierPicture(picture, army.Picture);
    }
}
