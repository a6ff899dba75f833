namespace UI;

/// <summary>The week's events, shown as bars below the days.</summary>
public sealed class UIActivityCalendar(SceneObject root) : UIActivityModule<ActivityCalendarModule>(root)
{
    internal const int Days = 7;

    [PopupField("ScrollView")] SkelnLoopListView loopListView;
    [PopupField("Title")] SceneObject titles;

    /// <summary>The data may arrive after the page was filled.</summary>
    [PopupEvent(TEventType.ActvCalendarAck)]
    [PopupEvent(TEventType.DayStarted)]
    void RefreshIfShown()
    {
        if (isShow) OnRefresh();
    }

    protected override void OnArranged() => OnRefresh();

    protected override void OnRefresh()
    {
        var rows = data.calendarData;
        titles.RectTransform.LayoutNow();
        float dayWidth = titles.RectTransform.Size.X / Days;
        loopListView.SetRows(rows, row => new CalendarActItem(row), (bar, entry) => bar.SetData(entry, dayWidth));
        for (int day = 0; day < Days; day++)
        {
            long time = GameTime.Time + day * TimeSpan.MillisecondsPerDay;
            titles.Get<Text>($"Title{day}/Text").Value = UIHelper.GetWeekDay(time);
            titles.Get<Text>($"Title{day}/Text2").Value = UIHelper.GetDaysTime(time);
        }
    }
}

/// <summary>An event in the calendar. Clicking it shows details and, from its first day on, a button that leads to it.</summary>
public sealed class CalendarActItem(SceneObject root) : UIWidgetBase(root)
{
    /// <summary>Shorter bars have no title.</summary>
    const float MinTitleWidth = 200;

    const float LetterWidth = 9.6f;

    [PopupField("Slider")] Slider slider;
    [PopupField("Slider/Item")] RectTransform itemRect;
    [PopupField("Slider/Item")] Image bgImg;
    [PopupField("Slider/Item/Icon")] Image iconImg;
    [PopupField("Slider/Item/Text")] Text descText;
    [PopupField("Slider/Item/Red")] SceneObject redImg;

    public void SetData(CalendarActData row, float dayWidth)
    {
        string title = LocalizationMgr.Get(row.desc);
        bool isCut = UIHelper.LimitStringWithDisplayLength(title, (int)(dayWidth / LetterWidth), out string? cut);
        string fitting = isCut ? $"{cut}..." : title;
        descText.Value = row.duration * dayWidth < MinTitleWidth ? "" : fitting;

        slider.Value = row.duration / (float)UIActivityCalendar.Days;
        float offset = row.startTime * dayWidth;
        itemRect.OffsetMin = itemRect.OffsetMin with { X = offset };
        itemRect.OffsetMax = itemRect.OffsetMax with { X = offset };

        UIHelper.SetImage(iconImg, row.iconDisplayer, "Activity");
        UIHelper.SetImage(bgImg, UIQualityTools.GetCalendarActColor(row.quality), "Activity");
        redImg.Active = row.isRed;
        rootObj.OnClick(() => ShowTip(row, title));
    }

    void ShowTip(CalendarActData row, string title)
    {
        row.MarkRead();
        redImg.Active = false;

        bool hasBegun = row.startTime < 1;

        // An event that ends at midnight is shown as ending on the day before.
        long end = row.end % TimeSpan.MillisecondsPerDay == 0 ? row.end - 1000 : row.end;
        UIBubbleTipsMgr.I.ShowActTips(
            title, LocalizationMgr.Format("Calendar_duration", TimeOf(row.start), TimeOf(end)),
            showContent: true, LocalizationMgr.Get("Calendar_intro"), LocalizationMgr.Get(row.contentDesc),
            LocalizationMgr.Get("Calendar_blank"),
            showRewards: row.rewards is not [], iconImg.SceneObject.Transform.Position, LocalizationMgr.Get("Calendar_reward"), row.rewards,
            showBtn: hasBegun, () => ActivityMgr.ShowFirstOpen(row.cfgId));
    }

    static string TimeOf(long time) => UIHelper.GetDaysTime(time, needYear: true, needHour: true);
}
