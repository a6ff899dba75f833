using Dizi.Game.FakeHand;
using G4;
using static cspb.SelfProcessTp;
using static Logic.LSetting.NotifiSettingType;

namespace Logic;

/// <summary>
/// Tells the player through the desktop what happens while the game isn't in front, as far as the settings say that he wants to know.
/// </summary>
public sealed class DesktopNotices : SessionIns<DesktopNotices>
{
    static readonly Dictionary<SelfProcessTp, LSetting.NotifiSettingType> reminders = new()
    {
        [SelfProc_BeAttackWarn] = BeingAttacked,
        [SelfProc_LineGatherOver] = GatherDone,
    };

    /// <summary>What can't grow any more. Null while the game is in front.</summary>
    HashSet<LSetting.NotifiSettingType>? full;

    /// <summary>The switch of all notifications keeps its state here, and 0 means on.</summary>
    static bool AreOn => LSetting.I.GetSettingValue(Shake) == 0;

    /// <summary>The idle reward's chest is open. Before, its gold can't be claimed.</summary>
    static bool HasChest => MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");

    public void Init()
    {
        PushMgr.I.Init();
        EventMgr.RegisterEvent(TEventType.PlayerProgress, OnReminder, this);
        EventMgr.RegisterEvent(TEventType.RallyCreated, OnRally, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => WatchStores());
    }

    static void OnReminder(PlayerProgressData reminder)
    {
        if (reminders.TryGetValue((SelfProcessTp)reminder.id, out var kind)) Tell(kind, reminder.des);
    }

    static void OnRally(Rally rally)
    {
        if (!rally.IsOrganizer) Tell(LSetting.NotifiSettingType.Rally, LocalizationMgr.Get("Push_rally"));
    }

    void WatchStores()
    {
        if (App.IsInFront)
        {
            full = null;
            return;
        }

        // What was full when the player turned away is no news.
        bool hasJustLeft = full == null;
        full ??= [];
        PlayerAssetsMgr.I.GetShowAction(out long stamina, out long most);
        Look(StaminaRecover, most > 0 && stamina >= most, "Push_stamina_full");
        Look(OfflineCoin, HasChest && FakeWarManage.I.fakeWarReward?.IsFull == true, "Push_gold_full");

        void Look(LSetting.NotifiSettingType store, bool isFull, string key)
        {
            if (!isFull)
                full.Remove(store);
            else if (full.Add(store) && !hasJustLeft)
                Tell(store, LocalizationMgr.Get(key));
        }
    }

    static void Tell(LSetting.NotifiSettingType kind, string text)
    {
        if (App.IsInFront || !AreOn || LSetting.I.GetSettingValue(kind) <= 0) return;

        GameNotifyMgr.I.ScheduleGameNotify((int)kind, BuildSettings.Get("game_title"), text, Clock.UtcNow.ToLocalTime());
    }
}
