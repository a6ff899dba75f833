namespace UI;

/// <summary>Sign-in rewards for seven days.</summary>
public sealed class UIActivityServenDaysSignIn(SceneObject root) : UIActivityModule<ActivityServenDaysSignInModule>(root)
{
    const int Days = 7;

    List<DaysItem> daysItems = null!;

    /// <summary>Day whose reward has just been requested; 0 for none.</summary>
    int curGetRewardDays;

    protected override void OnInit() => daysItems = [.. Enumerable.Range(1, Days).Select(ItemOf)];

    protected override bool IsClaimButton(SceneObject button) => daysItems.Exists(item => item.ClaimButton == button);

    protected override void OnRefresh()
    {
        foreach (var (item, cfg) in daysItems.Zip(data.cfgs)) item.Refresh(data, cfg, curGetRewardDays);
        curGetRewardDays = 0;
    }

    protected override void OnHide() => OnItemClick(null);

    /// <summary>Closes the tooltip when the player presses outside its day.</summary>
    public override void Update(float deltaTime)
    {
        if (!Input.PointerDown || daysItems.Find(item => item.IsTipOpen) is not { } open) return;

        bool isOnDay = UIHelper.IsPointerOverUIObject().Contains(open.rootObj!);
        if (!isOnDay) OnItemClick(null);
    }

    DaysItem ItemOf(int day) => new(rootObj.Child($"Day{day}"), day, OnItemClick, OnGetRewardClick);

    [PopupEvent(TEventType.ActvSignInAck)]
    void OnActvSignInAck(List<TypIDVal> rewards, long actId)
    {
        if (actId == ActId) ShowRewards(rewards);
    }

    /// <summary>Opens the tooltip of a day and closes any other. Clicking the same day again closes it.</summary>
    void OnItemClick(DaysItem? clicked)
    {
        foreach (var item in daysItems) item.IsTipOpen = item == clicked && !item.IsTipOpen;
    }

    void OnGetRewardClick(int day)
    {
        curGetRewardDays = day;
        OnItemClick(null);
        Data.ReqActvSignIn(ActId, day);
    }
}

/// <summary>A day of the sign-in: not reached, claimable or claimed. Clicking it shows a description of its rewards.</summary>
public sealed class DaysItem : UIWidgetBase
{
    const int LastDay = 7;
    const string ClaimedClip = "UI_7dayslogin_canget_check";

    readonly int day;

    [PopupField("Normal")] SceneObject normal;
    [PopupField("CanGet")] SceneObject canGet;
    [PopupField("CanGet/Button")] SceneObject canGetBtn;
    [PopupField("Title")] Text titleTxt;
    [PopupField("Gray")] SceneObject gray;
    [PopupField("Select")] SceneObject select;
    [PopupField("Tip")] SceneObject tip;
    [PopupField("Tip/Title")] Text tipsTitleTxt;
    [PopupField("Tip/Text")] Text tipsDescTxt;
    [PopupField("Words")] Text words;
    [PopupField("Normal/BG_orange", mandatory: false)] SceneObject? specialBg;
    [PopupField("CanGet/List/Content", mandatory: false)] SceneObject? list;

    public DaysItem(SceneObject root, int day, Action<DaysItem> itemClick, Action<int> getRewardClick) : base(root)
    {
        this.day = day;
        root.OnClick(() => itemClick(this));
        canGetBtn.OnClick(() => Claim(getRewardClick));
        tip.OnClick(() => IsTipOpen = false);
    }

    public SceneObject ClaimButton => canGetBtn;

    public bool IsTipOpen
    {
        get => tip.Active;
        set => tip.Active = value;
    }

    bool IsLast => day == LastDay;

    public void Refresh(ActivityServenDaysSignInModule signIn, LoginAccCfg cfg, int justClaimed)
    {
        bool isReached = day <= signIn.loginDays;
        bool isClaimed = isReached && signIn.rewards.GetValueOrDefault(day);
        bool canClaim = isReached && !isClaimed;
        select.Active = day == signIn.loginDays;
        gray.Active = isClaimed;
        canGetBtn.Active = canClaim;
        normal.Active = IsLast || !canClaim;
        canGet.Active = IsLast || canClaim;

        PlayAnimation(canClaim, isJustClaimed: isClaimed && day == justClaimed);
        ShowTexts(cfg);
        ShowRewards(cfg.display);
    }

    void Claim(Action<int> getRewardClick)
    {
        canGetBtn.Active = false;
        getRewardClick(day);
    }

    void PlayAnimation(bool canClaim, bool isJustClaimed)
    {
        var animation = rootObj.Get<Animation>();
        if (canClaim)
            animation.Play(IsLast ? "UI_7dayslogin_canget7" : "UI_7dayslogin_canget");
        else if (isJustClaimed)
            animation.Play(ClaimedClip);
        else if (animation.Find(ClaimedClip)?.IsPlaying != true)
            animation.Stop();
    }

    void ShowTexts(LoginAccCfg cfg)
    {
        string title = LocalizationMgr.Format(cfg.name, day);
        titleTxt.Value = title;
        tipsTitleTxt.Value = title;

        string gift = LocalizationMgr.Get(cfg.desc);
        words.Value = gift;
        tipsDescTxt.Value = gift;
    }

    void ShowRewards(List<TypIDVal> rewards)
    {
        if (IsLast)
        {
            UIActivityModule.FillRewards(list!, rewards);
            return;
        }

        foreach (var side in (SceneObject[])[normal, canGet])
        {
            var cell = side.Child("sp_icon_item");
            cell.Active = rewards is not [];
            if (cell.Active) new ItemNewWidget(cell).SetData(rewards[0]);
        }

        specialBg.Alive?.Active = rewards is [{ typ: AssetType.HeroReward }, ..];
    }
}

/// <summary>Banner of the sign-in. Advertises the second day's hero until the player has claimed it.</summary>
public sealed class UIActivityServenDaysSignInBanner(SceneObject root) : UIActivityBanner(root)
{
    const int HeroDay = 2;

    [PopupField("particulars")] SceneObject btnDetail;
    [PopupField("name")] Text lbName;

    TypIDVal? Hero =>
        Data.GetActvLoginById(ActId)?.cfgs.SelectMany(day => day.display).FirstOrDefault(reward => reward.typ == AssetType.HeroReward);

    protected override void OnInit()
    {
        base.OnInit();
        btnDetail.OnClick(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = Hero!.ID }));
    }

    protected override void OnRefresh()
    {
        base.OnRefresh();
        bool isHeroWaiting = Hero != null && Data.GetActvLoginById(ActId)?.rewards.GetValueOrDefault(HeroDay) == false;
        btnDetail.Active = isHeroWaiting;
        lbName.SceneObject.Active = isHeroWaiting;
        if (!isHeroWaiting) return;

        lbName.Value = LocalizationMgr.Get("Login_To_Reward_Text_2");
        desc.Value = LocalizationMgr.Get("Login_To_Reward_Text_1");
    }
}
