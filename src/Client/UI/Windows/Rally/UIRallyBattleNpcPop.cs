namespace UI;

public sealed class UIRallyBattleNpcData : RallyMonsterData;

public sealed class UIRallyBattleNpc : UIWidget;

/// <summary>An elite monster, the usual target of rallies.</summary>
[OverTab(WORLD, ClosesOn = CloseTriggers.TabClicked)]
[Popup("Mass/UIMonsterFortMass_New")]
public sealed class UIRallyBattleNpcPop : RallyMonsterPopup
{
    [PopupField("Root/TitleBar/Title")] Text title;
    [PopupField("Root/TitleBar/Time")] Text lifeTime;
    [PopupField("Root/MassBtn")] SceneObject rallyBtn;

    protected override SceneObject RallyButton => rallyBtn;
    protected override Text LifeTime => lifeTime;

    protected override void OnLoad()
    {
        base.OnLoad();
        rallyBtn.Get<Text>("Text").Value = LocalizationMgr.Get("Rally_Function_Start1");
        UIBubbleTipsMgr.ExplainOnClick(sceneObject.Child("Root/Reward/Left/Icon"), "Rally_Wooden_Chest_Tips");
        UIBubbleTipsMgr.ExplainOnClick(sceneObject.Child("Root/Reward/Right/Icon"), "Rally_Silver_Chest_Tips");
    }

    protected override void OnShown()
    {
        title.Value = $"Lv.{Level} {MonsterName}";
        base.OnShown();
    }
}
