namespace Logic;

/// <summary>Free and paid rewards for winning stages.</summary>
public sealed class ActivityBattlePassModule : ActivityModule
{
    const int PassStageCounter = 1;

    public bool isUnlockPurchase { get; private set; }

    /// <summary>Index of the last step reached; -1 if there is none.</summary>
    public int stallNow { get; private set; } = -1;

    /// <summary>Number of won stages that count for this pass. If the notice doesn't contain it, the player's current stage.</summary>
    public int maxLevel { get; private set; }

    public IReadOnlyList<BattlePassData> rewards { get; private set; } = [];

    /// <summary>Counts free and paid rewards separately, since a step can have both.</summary>
    public override int RedNum => rewards.Count(step => step.isCanGet) + rewards.Count(step => step.isCanGetPure);

    public override void RefreshData()
    {
        if (Data.GetActvBattlePassById(ActId) is not { } notice) return;

        isUnlockPurchase = notice.isUnlockPurchase;
        maxLevel = notice.counterType == PassStageCounter ? notice.passStage : LevelGameData.I.CurrGameLevel;
        rewards = notice.secCfg.ConvertAll(step => new BattlePassData(step, FindReached(step), isUnlockPurchase));
        stallNow = notice.secCfg.FindLastIndex(step => FindReached(step) != null);

        PassLv? FindReached(ActvBattlePassSecCfg step) => notice.PL.Find(level => level.cfgID == step.cfgID);
    }
}

/// <summary>A step of the battle pass.</summary>
/// <param name="reached">Null if the player hasn't reached the step yet.</param>
public sealed class BattlePassData(ActvBattlePassSecCfg cfg, PassLv? reached, bool isUnlocked)
{
    public ActvBattlePassSecCfg cfg { get; } = cfg;

    /// <summary>Whether the free reward was claimed.</summary>
    public bool isFreeReward => reached?.isFreeReward == true;

    /// <summary>Whether the paid reward was claimed.</summary>
    public bool isPurRewad => reached?.isPurReward == true;

    /// <summary>Whether the free reward can be claimed.</summary>
    public bool isCanGet => reached is { isFreeReward: false };

    /// <summary>Whether the paid reward can be claimed.</summary>
    public bool isCanGetPure => isUnlocked && reached is { isPurReward: false };
}

public sealed class ActivityBattlePassBannerModule : ActivityBannerModule
{
    ActvTmplBatpassNtf? Notice => Data.GetActvBattlePassById(ActId);

    /// <summary>How the paid side is opened: 1 for diamonds, 2 with a pack.</summary>
    public int BpType => Notice?.type ?? 0;
    public int ContentId => Notice?.contentID ?? 0;
    public bool IsUnLock => Notice?.isUnlockPurchase == true;

    /// <summary>The price in diamonds, or the id of the pack.</summary>
    public int DiamondCount => Notice?.unLockCost ?? 0;

    public GiftItemData? BpGift => GiftGameData.I.GetPeriodGiftData(DiamondCount, GiftTypeEnum.pass);

    /// <summary>Whether something can be claimed.</summary>
    public bool IsHavaGet => Notice?.PL.Exists(level => !level.isFreeReward || IsUnLock && !level.isPurReward) == true;
}
