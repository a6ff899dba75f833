namespace UI;

/// <summary>
/// Shows rewards on a board. Events in the title's clip reveal a batch and end it. Usually, further batches have to wait until then.
/// </summary>
public sealed class UIRewardsShow : UIBase
{
    const int FlyingIcons = 8;
    const float CellInterval = .06f;

    [PopupField("CentreOther/Board/TitleBar")] Animation titleAnimation;
    [PopupField("CentreOther/Board/RewardList")] SceneObject rewardsListRoot;
    [PopupField("CentreOther/Board/RewardList/Item")] SceneObject rewardItemBase;

    readonly Queue<RewardShowItem> pendingQueue = [];

    /// <summary>All cells made so far; the first ones are in use.</summary>
    readonly List<(SceneObject Cell, UIMailBattleReport.RewardItem Item)> itemCache = [];
    IReadOnlyList<TypIDVal> rewardsGoods = [];
    bool processing;

    public override string assetPath => "Other/Ui_RewardGet";
    public override bool SyncLoad => true;
    public override bool IsPopup => true;
    public override ESortingOrder SortingOrder => ESortingOrder.CommonTopUi;
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    public bool CanBePreempt { get; private set; }

    /// <param name="canBePreempt">Whether the next batch may replace this one before it has ended.</param>
    public static void ShowRewards(IReadOnlyList<TypIDVal> rewards, bool canBePreempt = false)
    {
        GameAudio.PlayAudio(AudioID.CollectRss);
        WndMgr.Show<UIRewardsShow>().LoadNewRewards(rewards, canBePreempt);
    }

    public void LoadNewRewards(IReadOnlyList<TypIDVal> rewards, bool canBePreempt)
    {
        if (processing && !CanBePreempt)
        {
            pendingQueue.Enqueue(new(rewards, canBePreempt));
            return;
        }

        rewardsGoods = rewards;
        CanBePreempt = canBePreempt;
        processing = true;
        PrepareReward();
        titleAnimation.Stop();
        titleAnimation.Play();
    }

    protected override void OnLoad()
    {
        sceneObject.Child("BlackBG").OnClick(Collect);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => CheckNext());
    }

    protected override void OnHidden(bool isClearAll) => processing = false;

    protected override void OnDestroyed() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    /// <summary>Arranges the cells while they are still invisible, so that the board doesn't grow when they appear.</summary>
    void PrepareReward()
    {
        while (itemCache.Count < rewardsGoods.Count)
        {
            var cell = rewardItemBase.Clone(rewardsListRoot);
            itemCache.Add((cell, UIItemUtils.GetReward(cell.Child("sp_icon_item"))));
        }

        foreach (var (index, (cell, item)) in itemCache.Index())
        {
            Tween.KillAll(cell.Transform);
            cell.Transform.LocalScale = Vector3.Zero;
            cell.Active = index < rewardsGoods.Count;
            if (cell.Active) UIItemUtils.SetSingleReward(item, rewardsGoods[index], addTipsEvent: false);
        }
    }

    [PopupEvent(TEventType.BeginShowRewards)]
    void TimeToShowRewards()
    {
        foreach (var (place, (cell, _)) in itemCache.Take(rewardsGoods.Count).Index())
            UIGetRewardList.PopIn(cell, place * CellInterval);
    }

    [PopupEvent(TEventType.ShowNextReward)]
    void ShowNextReward()
    {
        processing = false;
        CheckNext();
    }

    void CheckNext()
    {
        if (!processing && pendingQueue.TryDequeue(out var next))
            ShowRewards(next.rewards, next.canBePreempt);
    }

    void Collect()
    {
        for (int i = 0; i < rewardsGoods.Count; i++) ShowFlyEffect(i);
        CloseSelf();
    }

    void ShowFlyEffect(int index)
    {
        var reward = rewardsGoods[index];
        long amount = reward.typ == "item" ? reward.val : FlyingIcons;
        int icons = (int)Math.Min(amount, FlyingIcons);
        int key = PlayerAssetsCfgHelper.GetItemDisplayKey(reward.typ, reward.ID);
        var start = UIHelper.CenterOf(itemCache[index].Cell.Transform);
        if (key != 0) UIIconEffectMgr.CreateIconEffect(key, icons, start, Vector3.Zero, needRotation: true);
    }

    sealed record RewardShowItem(IReadOnlyList<TypIDVal> rewards, bool canBePreempt);
}
