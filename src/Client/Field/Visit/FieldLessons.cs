using Game.Sprite.Fight;

namespace Game.Level;

/// <summary>Shows a player what he can do when the field doesn't let him go on.</summary>
public sealed class FieldLessons
{
    /// <summary>No hint about merging before that time.</summary>
    double composeGuidTime;

    /// <summary>The first time the limit is told and the castle pointed out, later the window that raises it opens.</summary>
    public static void ShowHowToRaiseTheLimit()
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

    /// <summary>Points at the way back to a level that was too hard.</summary>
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

    /// <summary>Shows a pair that could be merged, or else whom to sell.</summary>
    public void PointOutRoom()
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

    /// <summary>Shows whom to sell, but only a few times in a player's life, and never once he has sold one himself.</summary>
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
