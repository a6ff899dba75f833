namespace UI;

/// <summary>
/// A board of rewards. The events of its title's clip reveal a batch and end it; batches that come meanwhile wait their turn.
/// </summary>
public sealed class UIRewardsShow : UIBase
{
    const int RewardSound = 15220005, FlyingIcons = 8;
    const float CellPause = .06f;

    [PopupField("CentreOther/Board/TitleBar")] Animation m_TitleAnimation;
    [PopupField("CentreOther/Board/RewardList")] SceneObject m_RewardsListRoot;
    [PopupField("CentreOther/Board/RewardList/Item")] SceneObject m_RewardItemBase;

    readonly Queue<RewardShowItem> m_PendingQueue = [];

    /// <summary>All cells made so far; the first ones are in use.</summary>
    readonly List<(SceneObject Cell, UIMailBattleReport.RewardItem Item)> m_ItemCache = [];
    IReadOnlyList<TypIDVal> m_RewardsGoods = [];
    bool m_Processing;

    public override string assetPath => "Other/Ui_RewardGet";
    public override bool SyncLoad => true;
    public override bool IsPopup => true;
    public override ESortingOrder SortingOrder => ESortingOrder.CommonTopUi;
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    public bool CanBePreempt { get; private set; }

    /// <param name="canBePreempt">The next batch may replace this one before it has ended.</param>
    public static void ShowRewards(IReadOnlyList<TypIDVal> rewards, bool canBePreempt = false)
    {
        GameAudio.PlayAudio(RewardSound);
        WndMgr.Show<UIRewardsShow>().LoadNewRewards(rewards, canBePreempt);
    }

    public void LoadNewRewards(IReadOnlyList<TypIDVal> rewards, bool canBePreempt)
    {
        if (m_Processing && !CanBePreempt)
        {
            m_PendingQueue.Enqueue(new(rewards, canBePreempt));
            return;
        }

        (m_RewardsGoods, CanBePreempt, m_Processing) = (rewards, canBePreempt, true);
        PrepareReward();
        m_TitleAnimation.Stop();
        m_TitleAnimation.Play();
    }

    protected override void OnLoad()
    {
        sceneObject.Child("BlackBG").OnClick(Collect);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => CheckNext());
    }

    protected override void OnHidden(bool isClearAll) => m_Processing = false;

    protected override void OnDestroyed() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    /// <summary>The cells take their room unseen, so that the board doesn't grow when they appear.</summary>
    void PrepareReward()
    {
        while (m_ItemCache.Count < m_RewardsGoods.Count)
        {
            var cell = m_RewardItemBase.Clone(m_RewardsListRoot);
            m_ItemCache.Add((cell, UIItemUtils.GetReward(cell.Child("sp_icon_item"))));
        }

        foreach (var (index, (cell, item)) in m_ItemCache.Index())
        {
            Tween.KillAll(cell.Transform);
            cell.Transform.LocalScale = Vector3.Zero;
            cell.Active = index < m_RewardsGoods.Count;
            if (cell.Active) UIItemUtils.SetSingleReward(item, m_RewardsGoods[index], addTipsEvent: false);
        }
    }

    [PopupEvent(TEventType.BeginShowRewards)]
    void TimeToShowRewards()
    {
        foreach (var (place, (cell, _)) in m_ItemCache.Take(m_RewardsGoods.Count).Index()) UIGetRewardList.PopIn(cell, place * CellPause);
    }

    [PopupEvent(TEventType.ShowNextReward)]
    void ShowNextReward()
    {
        m_Processing = false;
        CheckNext();
    }

    void CheckNext()
    {
        if (!m_Processing && m_PendingQueue.TryDequeue(out var next)) ShowRewards(next.rewards, next.canBePreempt);
    }

    void Collect()
    {
        for (int i = 0; i < m_RewardsGoods.Count; i++) ShowFlyEffect(i);
        CloseSelf();
    }

    void ShowFlyEffect(int index)
    {
        var reward = m_RewardsGoods[index];
        int icons = reward.typ == "item" ? (int)Math.Min(reward.val, FlyingIcons) : FlyingIcons;
        int key = PlayerAssetsCfgHelper.GetItemDisplayKey(reward.typ, reward.ID);
        var start = UIHelper.CenterOf(m_ItemCache[index].Cell.Transform);
        if (key != 0) UIIconEffectMgr.CreateIconEffect(key, icons, start, Vector3.Zero, needRotation: true);
    }

    sealed record RewardShowItem(IReadOnlyList<TypIDVal> rewards, bool canBePreempt);
}

/// <summary>Hands the rewards of a draw to the tavern's window.</summary>
public sealed class UIShowRewardMgr : SessionIns<UIShowRewardMgr>
{
    UIShowReward? m_UIShowReward;

    public void Init() => m_UIShowReward = WndMgr.AddProxy<UIShowReward>();

    public void DeInit()
    {
        WndMgr.RemoveProxy(nameof(UIShowReward));
        m_UIShowReward = null;
    }

    public void ShowReward(List<TypIDVal>? rewards)
    {
        if (rewards is [var only])
            ShowOneReward(only);
        else if (rewards?.Count > 1)
            ShowFourReward(rewards);
    }

    public void ShowOneReward(TypIDVal reward) => m_UIShowReward?.ShowOneReward(reward);

    public void ShowFourReward(List<TypIDVal> rewards) => m_UIShowReward?.ShowFourReward(rewards);
}
