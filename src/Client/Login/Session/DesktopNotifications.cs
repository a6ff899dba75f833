using Dizi.Game.FakeHand;
using G4;
using static cspb.SelfProcessTp;
using static Logic.LSetting.NotifiSettingType;

namespace Logic;

/// <summary>
/// Shows desktop notifications for events that happen while the game is in the background, depending on the player's settings.
/// </summary>
public sealed class DesktopNotifications : SessionIns<DesktopNotifications>
{
    static readonly Dictionary<SelfProcessTp, LSetting.NotifiSettingType> reminders = new()
    {
        [SelfProc_BeAttackWarn] = BeingAttacked,
        [SelfProc_LineGatherOver] = GatherDone,
    };

    /// <summary>The stores that were full at the last check. Null while the game is in the foreground.</summary>
    HashSet<LSetting.NotifiSettingType>? fullStores;

    /// <summary>The main switch for notifications is stored as <see cref="Shake"/>, where 0 means on.</summary>
    static bool AreEnabled => LSetting.I.GetSettingValue(Shake) == 0;

    /// <summary>Whether the chest of the idle reward is unlocked. Until then, its gold can't be claimed.</summary>
    static bool HasChest => MenuOepnUtils.CheckFuncOpenState("Unlock_Chest_Show");

    public void Init()
    {
        PushMgr.I.Init();
        EventMgr.RegisterEvent(TEventType.PlayerProgress, OnReminder, this);
        EventMgr.RegisterEvent(TEventType.RallyCreated, OnRally, this);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => CheckFullStores());
    }

    static void OnReminder(PlayerProgressData reminder)
    {
        if (reminders.TryGetValue((SelfProcessTp)reminder.id, out var kind)) Notify(kind, reminder.des);
    }

    static void OnRally(Rally rally)
    {
        if (!rally.IsOrganizer) Notify(LSetting.NotifiSettingType.Rally, LocalizationMgr.Get("Push_rally"));
    }

    void CheckFullStores()
    {
        if (App.IsFocused)
        {
            fullStores = null;
            return;
        }

        // Don't report stores that were already full when the player left the game.
        bool hasJustLeft = fullStores == null;
        fullStores ??= [];

        PlayerAssetsMgr.I.GetShowAction(out long stamina, out long maxStamina);
        NotifyOnceFull(StaminaRecover, maxStamina > 0 && stamina >= maxStamina, "Push_stamina_full");
        NotifyOnceFull(OfflineCoin, HasChest && FakeWarManage.I.fakeWarReward?.IsFull == true, "Push_gold_full");

        void NotifyOnceFull(LSetting.NotifiSettingType store, bool isFull, string key)
        {
            if (!isFull)
                fullStores.Remove(store);
            else if (fullStores.Add(store) && !hasJustLeft)
                Notify(store, LocalizationMgr.Get(key));
        }
    }

    static void Notify(LSetting.NotifiSettingType kind, string text)
    {
        if (App.IsFocused || !AreEnabled || LSetting.I.GetSettingValue(kind) <= 0) return;

        GameNotifyMgr.I.ScheduleGameNotify((int)kind, BuildSettings.Get("game_title"), text, Clock.UtcNow.ToLocalTime());
    }
}
