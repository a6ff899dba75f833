namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content")] public HudGuides Guides;

    /// <inheritdoc cref="HudGuides.StartDragonHoleOpenGuide"/>
    public void StartDragonHoleOpenGuide() => Guides.StartDragonHoleOpenGuide();
}

/// <summary>Guides that begin on the main screen.</summary>
public sealed class HudGuides(SceneObject root) : HudPart(root)
{
    const string WorldKey = "UnlockWorldBtn";

    int tutorialTimer;

    /// <summary>
    /// Whether the player doesn't need a hint about the world map: they have seen the hint or the map, or are past the stage that unlocks
    /// the map. Null until that is checked.
    /// </summary>
    bool? isWorldHintDone;

    static bool HasWorldLongBeenOpen => IsOpen(WorldKey) && !MenuOepnUtils.CheckFuncOpenState(WorldKey, isFirst: true);

    public static void StartGuide(params ReadOnlySpan<UIGuidItem> steps)
    {
        var guide = new UIGuidData();
        guide.guidItems.AddRange(steps);
        UIGuid.StartGuid(guide, forceGuid: true);
    }

    /// <summary>Called when the announcement of the world map has taken the player there. Shows them how to find monsters.</summary>
    public static void PointAtSearch()
    {
        GuideConfig.SkipGuide(TriggerGuideEnum.Unlock, WorldKey);
        StartGuide([.. GuideConfig.StepsOf(TriggerGuideEnum.Unlock, WorldKey).Skip(1)]);
    }

    /// <summary>Leads the player from the city to the dragon's upgrade and back.</summary>
    public void StartDragonHoleOpenGuide()
    {
        Hud.SetChildrenActiveFalseToPlayAni();
        Hud.TrySwitch(CITY);
        StartGuide(
            new UIGuidItem { UIName = "UIMainCity", UIItem = "Root/BuildingClickNode/BuildingTouch_3", slide = true },
            new UIGuidItem { UIName = nameof(UIDragon), UIItem = "Root/btn_upgrade", slide = true },
            new UIGuidItem { UIName = nameof(UIDragon), UIItem = "Root/TopBar/BtnClose", slide = true });
    }

    public override void Refresh()
    {
        NTimer.Destroy(tutorialTimer);
        if (CurrentLevel >= 1) tutorialTimer = NTimer.CountDown(.01f, StartStageGuide);
    }

    /// <summary>Points at the world map once it is unlocked and nothing else is in the way.</summary>
    public override void OnSecond()
    {
        isWorldHintDone ??= HasWorldLongBeenOpen;
        if (isWorldHintDone == true) return;

        if (Tab == WORLD)
            GuideConfig.SkipGuide(TriggerGuideEnum.Unlock, WorldKey);
        else if (IsOpen(WorldKey) && !UnLockGameData.I.HasNews && UIHelper.IsMainScreenFree)
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.Unlock, WorldKey);
        else
            return;

        isWorldHintDone = true;
    }

    protected override void OnHidden() => NTimer.Destroy(tutorialTimer);

    static void StartStageGuide()
    {
        // Stage 2 is the first one started from the menu.
        if (CurrentLevel == 2)
        {
            StartGuide(new UIGuidItem
            {
                UIName = nameof(UIMainPopup),
                UIItem = "content/MenuRoot/Menu/Train",
                slide = true,
                isEnforce = true,
                HideBGMask = true,
            });
        }
        else if (CurrentLevel != UIChapterBoxAwardPop.LevelAfterFirstChest)
        {
            GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterMainUI, CurrentLevel);
        }
    }
}
