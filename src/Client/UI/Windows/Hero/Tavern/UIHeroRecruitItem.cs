namespace UI;

/// <summary>A pool in the tavern: its tab, and the buttons shown while it is selected.</summary>
public sealed class UIHeroRecruitItem : Component
{
    public const int MultiDrawCount = 10;

    /// <summary>In milliseconds.</summary>
    const long ClickCooldown = 1000;

    static readonly Color selectedColor = Color.Parse("FFF32D"), otherColor = Color.Parse("FCF4E1");

    public Text TextFreeCount, TextFreeTime, TextOneCount, TextTenCount, BottomName;
    public SceneObject BtnFreeOne, BtnOne, BtnTen, BtnSwitch, BtnInfoTip, BtnRoot;
    public SceneObject GoFreeTime, TextRoot, EraEffectRoot, SelectImg, RedPoint;

    RedWidget tabDot = null!, freeDot = null!, tenDot = null!;
    BtnDescWidget ticketButton = null!;
    HeroPool pool = null!;
    bool isSelected;

    /// <summary>Whether to hint that a later era has more free draws.</summary>
    public bool HasEraHint { get; set; }

    public void Bind(HeroPool offered, Action<HeroPool, bool, LotteryCostType> draw)
    {
        pool = offered;
        BindButton(BtnFreeOne, isTen: false, LotteryCostType.LC_Free);
        ticketButton = BindButton(BtnOne, isTen: false, LotteryCostType.LC_Item);
        BindButton(BtnTen, isTen: true, LotteryCostType.LC_Item)
            .SetData(LocalizationMgr.Format("Hero_Lottery_Many_Time", $"x{MultiDrawCount}"));
        BtnInfoTip.OnClick(() => TreasureDetailMgr.I.OpenTreasureDetail(pool.Odds));

        TextOneCount.Value = "x1";
        TextTenCount.Value = $"x{MultiDrawCount}";
        tabDot = new(RedPoint);
        freeDot = new(BtnFreeOne.Child("Red"));
        tenDot = new(BtnTen.Child("Red"));

        BtnDescWidget BindButton(SceneObject node, bool isTen, LotteryCostType cost)
        {
            var button = new BtnDescWidget(node);
            button.SetBtnClickCallBack(() => draw(pool, isTen, cost));
            button.SetClickOffsetTime(ClickCooldown);
            return button;
        }
    }

    /// <summary>
    /// Must be called after a free draw. The ticket button then replaces "Free", and surplus clicks could spend a ticket.
    /// </summary>
    public void SuspendTicketButton() => ticketButton.IgnoreStrayClicks();

    public void SetSelected(bool chosen)
    {
        isSelected = chosen;
        SelectImg.Active = chosen;
        BtnRoot.Active = chosen;
        BtnInfoTip.Active = chosen;
        BottomName.Color = chosen ? selectedColor : otherColor;
        Refresh();
    }

    public void Refresh()
    {
        bool isFree = pool.IsFree;
        bool hasMany = pool.Tickets >= MultiDrawCount;
        ShowFreeDraws(isFree);
        EraEffectRoot.Active = isSelected && HasEraHint;

        ShortageColor.Show(TextOneCount, pool.Tickets < 1);
        ShortageColor.Show(TextTenCount, !hasMany);
        tenDot.SetData(hasMany);
        tabDot.SetData(isFree || hasMany);
    }

    void ShowFreeDraws(bool isFree)
    {
        BtnFreeOne.Active = isFree;
        BtnOne.Active = !isFree;
        GoFreeTime.Active = isSelected && !isFree;

        var lottery = pool.Lottery;
        TextRoot.Active = isSelected && lottery is { freeTimes: > 0, maxTimes: > 1 };
        TextFreeCount.Value = LocalizationMgr.Format("Free_Recruit_TotalTimes", lottery.freeTimes, lottery.maxTimes);
        TextFreeTime.Value = lottery.freeTimes == 0
            ? LocalizationMgr.Get("Free_Recruit_NoTimes")
            : LocalizationMgr.Format("Free_Recruit_CD", UIStringUtils.SecondsToFormatTimeHHMMSS(pool.SecondsToFreeDraw));
        freeDot.SetData(lottery.freeTimes, showCount: lottery.maxTimes > 1);
    }
}
