namespace UI;

/// <summary>A depot in the city's list. Its number is also the number of its resource's page in the resource window.</summary>
sealed class DepotCard
{
    const string SeenKey = "MainCity_Cupply_";
    const float UnlockSeconds = 1.6f;

    /// <summary>Text keys of the depots' names, in the order of their numbers.</summary>
    static readonly string[] nameKeys = ["Coin", "Food", "Wood", "Crystal"];

    readonly SceneObject root, unlockEffect, locked, facts;
    readonly Text title, held, speed, room, timeLeft;
    readonly Image picture;

    /// <summary>Null while the depot is locked.</summary>
    DepotRes? depot;

    SceneObject? unlockAnimation;

    public DepotCard(SceneObject root, int number, SceneObject unlockEffect)
    {
        this.root = root;
        this.unlockEffect = unlockEffect;
        Number = number;
        title = root.Get<Text>("Title/txt");
        held = root.Get<Text>("Lab");
        picture = root.Get<Image>("Picture");
        locked = root.Child("unlock");
        facts = root.Child("Group");
        speed = facts.Get<Text>("gather_speed/num");
        room = facts.Get<Text>("store_limit/num");
        timeLeft = facts.Get<Text>("time_left/num");

        root.OnClick(Open);
        locked.OnClick(OnLockClicked);
    }

    public int Number { get; }

    public bool CanCollect => Amount >= 1;

    float Amount => LPlayer.I.AmountInDepot(Number);

    int UnlockEra => CH<CDepot>.I(Number)?.UnlockTechId ?? 0;

    string UnlockKey => UIMainResourceView.UnlockKeys[Number - 1];

    /// <summary>Whether the player has yet to reach the depot's era.</summary>
    bool NeedsEra => UnlockEra > UIEra.Eras.curID;

    string UnlockHint => NeedsEra
        ? LocalizationMgr.Format("Receive_Unlock_tips_Common", TaskGameData.GetEraName(UnlockEra))
        : LocalizationMgr.Format("DIZI_37", MenuOepnUtils.GetFuncOpenGameLevel(UnlockKey));

    /// <param name="record">Null while the depot is locked.</param>
    public void SetElementData(DepotRes? record)
    {
        depot = record;
        title.Value = LocalizationMgr.Get(nameKeys[Number - 1]);
        if (depot != null)
        {
            speed.Value = UIHelper.PerHour(UIStringUtils.ExchangeValue((long)(depot.ValPerSec * 3600)));
            ShowAmount();
            if (!GamePlayerPrefs.GetBoolByRole(SeenKey + Number)) PlayUnlockAnimation();
        }

        ShowLock(isLocked: depot == null || unlockAnimation != null);
    }

    public void StopUnlockAnimation()
    {
        unlockAnimation.Alive?.Destroy();
        unlockAnimation = null;
    }

    public void ShowAmount()
    {
        if (depot == null) return;

        float amount = Amount;
        held.Value = $"{(long)amount}";
        room.Value = $"{(long)amount}/{depot.MaxValue}";
        timeLeft.Value = TimeUntilFull(depot, amount);
    }

    static string TimeUntilFull(DepotRes depot, float amount)
    {
        if (amount >= depot.MaxValue) return "0";
        if (depot.ValPerSec <= 0) return "";

        return SCommon.Seconds2HMS((long)((depot.MaxValue - amount) / depot.ValPerSec));
    }

    void ShowLock(bool isLocked)
    {
        picture.Grey = isLocked;
        locked.Active = isLocked;
        held.SceneObject.Active = !isLocked;
        facts.Active = !isLocked;
        if (isLocked) locked.Get<Text>("txt").Value = depot == null ? UnlockHint : "";
        title.Color = Theme.Color(isLocked ? "stone" : "gold");
    }

    /// <summary>Plays the lock's animation when the player first sees the depot unlocked.</summary>
    void PlayUnlockAnimation()
    {
        GamePlayerPrefs.SetByRole(SeenKey + Number, true);
        unlockAnimation = unlockEffect.Clone(root);
        unlockAnimation.Active = true;

        var own = unlockAnimation;
        RoutineMgr.DelayTimeCall(UnlockSeconds, () =>
        {
            if (own.Alive == null) return;

            StopUnlockAnimation();
            ShowLock(isLocked: false);
        });
    }

    void Open()
    {
        if (depot != null)
            PopupManager.I.ShowPanel<UIMainResourceView>(new UIMainResourcePopData { pageIndex = Number });
        else
            GoToUnlock();
    }

    void OnLockClicked()
    {
        // If the depot is open, its lock is only still visible because of the animation.
        if (depot == null) GoToUnlock();
    }

    /// <summary>Opens the eras, or tells the player which stage must be won.</summary>
    void GoToUnlock()
    {
        if (NeedsEra)
        {
            PopupManager.I.ClearAllPanel();
            TaskUtils.JumpToEra();
        }
        else
        {
            MenuOepnUtils.CheckFuncOpenState(UnlockKey, isShowFalseTips: true);
        }
    }
}
