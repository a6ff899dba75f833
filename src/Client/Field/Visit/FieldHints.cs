using Game.Sprite.Fight;

namespace Game.Level;

/// <summary>Hints for players who are stuck in the merge field.</summary>
public sealed class FieldHints
{
    /// <summary>Earliest time for the next hint about merging.</summary>
    double composeGuidTime;

    /// <summary>
    /// Shows how to raise the level limit for merging. At first, displays the limit and points at the castle. Later, opens
    /// the window where it can be raised.
    /// </summary>
    public static void ShowLimitHint()
    {
        var hints = PlayerTriggerPrefMgr.I;
        int shown = hints.Get(hints.ClickMAPOPGUIDSaveKey);
        if (shown >= MetaConfig.NewFunctionGuidelines)
        {
            TaskUtils.JumpToEra(UIEra.eEraWidgetType.Tech);
            return;
        }

        FloatTips.FloatMsg(LocalizationMgr.Format("Field_merge_limit", FightManager.I.ComposeLevel()));
        if (!MenuOepnUtils.CheckFuncOpenState("OpenCity")) return;

        hints.Save(hints.ClickMAPOPGUIDSaveKey, shown + 1);
        UIGuid.StartGuid(new UIGuidData
        {
            guidItems =
            [
                new() { UIName = nameof(UIMainPopup), UIItem = "content/MenuRoot/Menu/Skill" },
                new() { UIName = nameof(UIMainCity), UIItem = "Root/BuildingClickNode/BuildingTouch_1" },
            ],
        });
    }

    /// <summary>Points at the button that returns to the failed level.</summary>
    public static void PointAtBossButton() => UIGuid.StartGuid(new UIGuidData
    {
        guidItems =
        [
            new()
            {
                UIName = nameof(UIMainPopup),
                UIItem = "content/Up_Top/LevelInfo/FightBoss",
                figherOffset = new(0, -36, 0),
                slide = true,
                closeDelay = 10,
            },
        ],
    });

    /// <summary>
    /// Shows two soldiers that can be merged. If there are none, or they are merged automatically, shows how to sell one instead.
    /// </summary>
    public void ShowMergeHint()
    {
        if (!AutoMergeGameData.I.CanOpenAutoMerge || MapManager.I.Operation?.GetCanCompose() is not { } pair)
        {
            ShowDelSoldierGuid();
            return;
        }

        if (!Clock.HasReached(composeGuidTime)) return;

        composeGuidTime = Clock.ExactTime + MetaConfig.Train_guide_cd;
        ShowSwipe(pair.First, pair.Second);
    }

    /// <summary>Shows how to sell the weakest soldier. Limited to a few times per player, and never once they have sold one.</summary>
    static void ShowDelSoldierGuid()
    {
        if (GuideConfig.WasSeen(GuideConfig.LOCAL_SAVE_KEY_DESTORTY_ARMY)) return;

        GuideConfig.CheckGuideRecord(GuideConfig.LOCAL_SAVE_KEY_DESTORTY_ARMY_NUM, out int shown);
        if (shown >= MetaConfig.Soldiers_Delete_Guides) return;

        var weakest = MapGameData.I.MapComposeInfo.ComposeSoldierArr
            .Where(land => land.IsHaveSoldier())
            .MinBy(land => land.landSoldierData!.Level);
        if (weakest == null) return;

        ShowSwipe(weakest, MapGameData.I.SharkLandInfo);
        GuideConfig.SaveGuideRecord(GuideConfig.LOCAL_SAVE_KEY_DESTORTY_ARMY_NUM);
    }

    static void ShowSwipe(MapLandInfo from, MapLandInfo to) => UIGuid.StartGuid(new UIGuidData
    {
        guidItems = [new()
        {
            swip = new() { swip = true, startPos = from.GetLandPos(), endPos = to.GetLandPos() },
            closeDelay = 2,
            HideBGMask = true,
        }],
    });
}
