namespace UI;

/// <summary>A board of rewards, which appear when its title has landed. Batches that come meanwhile wait their turn.</summary>
public sealed class UIRewardsShow : UIBase
{
    const int RewardSound = 15220005, FlyingIcons = 8;

    [PopupField("CentreOther/Board/TitleBar")] Animation m_TitleAnimation;
    [PopupField("CentreOther/Board/RewardList")] UIGrid m_RewardsList;

    readonly Queue<(IReadOnlyList<TypIDVal> Rewards, bool CanBePreempt)> m_PendingQueue = [];
    IReadOnlyList<TypIDVal> m_RewardsGoods = [];
    bool m_Processing;

    public override string assetPath => "Other/Ui_RewardGet";
    public override bool SyncLoad => true;
    public override bool IsPopup => true;
    public override ESortingOrder SortingOrder => ESortingOrder.CommonTopUi;
    public override EPopPanelType PopPanelType => EPopPanelType.PopUp;

    public bool CanBePreempt { get; private set; }

    /// <param name="canBePreempt">The next batch may replace this one before it has been revealed.</param>
    public static void ShowRewards(IReadOnlyList<TypIDVal> rewards, bool canBePreempt = false)
    {
        GameAudio.PlayAudio(RewardSound);
        WndMgr.Show<UIRewardsShow>().LoadNewRewards(rewards, canBePreempt);
    }

    public void LoadNewRewards(IReadOnlyList<TypIDVal> rewards, bool canBePreempt)
    {
        if (m_Processing && !CanBePreempt)
        {
            m_PendingQueue.Enqueue((rewards, canBePreempt));
            return;
        }

        (m_RewardsGoods, CanBePreempt, m_Processing) = (rewards, canBePreempt, true);
        m_RewardsList.Clear();
        m_TitleAnimation.Play();
        Tween.KillAll(m_TitleAnimation);
        Tween.Run(m_TitleAnimation, m_TitleAnimation.Clips[0].Length, _ => { }).OnEnd(() => EventMgr.FireEvent(TEventType.BeginShowRewards));
    }

    protected override void OnLoad()
    {
        sceneObject.Child("BlackBG").OnClick(Collect);
        FrameUpdateMgr.RegisterPerSecondFunListUpdate(this, _ => CheckNext());
    }

    protected override void RegisterEvent() => RegisterEvent(TEventType.BeginShowRewards, _ => TimeToShowRewards());

    protected override void OnHidden(bool isClearAll)
    {
        base.OnHidden(isClearAll);
        Tween.KillAll(m_TitleAnimation);
        m_Processing = false;
    }

    protected override void OnDestroyed() => FrameUpdateMgr.UnregisterPerSecondFunListUpdate(this);

    void TimeToShowRewards()
    {
        m_RewardsList.Clear();
        foreach (var reward in m_RewardsGoods)
        {
            var cell = m_RewardsList.AddItem();
            UIItemUtils.SetSingleReward(cell.Child("sp_icon_item"), reward, addTipsEvent: false);
            UIGetRewardList.PopIn(cell, 0);
        }

        // A batch stays for a moment before the next may take its place.
        Tween.Run(m_TitleAnimation, 1, _ => { }).OnEnd(() => m_Processing = false);
    }

    void CheckNext()
    {
        if (!m_Processing && m_PendingQueue.TryDequeue(out var next)) ShowRewards(next.Rewards, next.CanBePreempt);
    }

    void Collect()
    {
        foreach (var (cell, reward) in m_RewardsList.MList.Zip(m_RewardsGoods))
        {
            int icons = reward.typ == "item" ? (int)Math.Min(reward.val, FlyingIcons) : FlyingIcons;
            int key = PlayerAssetsCfgHelper.GetItemDisplayKey(reward.typ, reward.ID);
            if (key != 0) UIIconEffectMgr.CreateIconEffect(key, icons, UIHelper.CenterOf(cell.Transform), Vector3.Zero, needRotation: true);
        }
        CloseSelf();
    }
}

/// <summary>Hands the rewards of a draw to the tavern's window.</summary>
public sealed class UIShowRewardMgr : Ins<UIShowRewardMgr>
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
