namespace UI;

public sealed class UIMailBattleLogData : PopupData
{
    public required long ReportID, mailID;
}

/// <summary>
/// The log of a battle. Since it can be long, lines are formatted when they become visible, and the others one per frame.
/// </summary>
[Beside(typeof(UIMailBattleReport), typeof(UIMailDetail))]
[Popup("Mail/ui1304FightLog")]
public sealed class UIMailBattleLog : HistoricPopup
{
    const string Board = "centre_other/board/";

    readonly List<LogsInfo> lines = [];

    /// <summary>Number of lines at the start that are known to be formatted.</summary>
    int written;

    bool isListOutdated;

    [PopupField(Board + "canvas/panel_list")] ScrollViewPro list;
    [PopupField(Board + "canvas/panel_list/item/lab")] Text measureText;
    [PopupField(Board + "battle_time")] Text timeText;
    [PopupField(Board + "coordinate")] Text placeText;

    public override bool PopBackEnabled => true;

    UIMailBattleLogData Shown => (UIMailBattleLogData)InitData!;

    protected override void OnLoad() => list.onInitializeItem = (item, number) => ShowLine(item, number - 1);

    protected override void OnShown()
    {
        ShowLines([]);
        ShowHeader();
        UpdateEnable = true;
        LMail.I.BReportLogReq(Shown.ReportID);
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (isListOutdated)
        {
            isListOutdated = false;
            RefreshList();
            return;
        }

        while (written < lines.Count && lines[written].IsFormatted) written++;
        if (written < lines.Count) Write(written);
    }

    [PopupEvent(TEventType.MailNewBattleLog)]
    void OnLogReceived(BReportLog log)
    {
        if (log.ID == Shown.ReportID) ShowLines(MailBattleLogFormater.FormatBlog(log));
    }

    void ShowLines(List<LogsInfo> logs)
    {
        lines.Clear();
        lines.AddRange(logs);

        // Use the same font size for all lines, regardless of the characters in the names.
        measureText.UsesCjkSize = logs.Exists(line => measureText.HasCjk(line.logText));
        written = 0;
        isListOutdated = false;
        RefreshList();
    }

    void RefreshList()
    {
        list.maxNum = lines.Count;
        list.refresh_list();
    }

    /// <summary>Shows a line, and formats it first if necessary.</summary>
    void ShowLine(SceneObject item, int index)
    {
        if (lines.ElementAtOrDefault(index) is { IsFormatted: false }) Write(index);
        var label = item.Get<Text>("lab");
        label.UsesCjkSize = measureText.UsesCjkSize;
        label.Value = lines.ElementAtOrDefault(index)?.logText ?? "";
    }

    /// <summary>Formats an event. If it takes several lines, the list is updated in the next frame.</summary>
    void Write(int index)
    {
        var texts = MailBattleLogFormater.FormatBlogRoundInfo(lines[index]);
        List<LogsInfo> fitting = [.. texts.SelectMany(Fit).Select(text => new LogsInfo(text) { IsFormatted = true })];
        lines.RemoveAt(index);
        lines.InsertRange(index, fitting);
        if (fitting.Count > 1) isListOutdated = true;
    }

    IEnumerable<string> Fit(string text) => Skeln.Common.SplitBattleLogText(measureText, text, wholeWords: true).DefaultIfEmpty(text);

    void ShowHeader()
    {
        var mail = LMail.I.Find(Shown.mailID);
        timeText.Value = mail?.formatTime ?? "";

        // To players who were attacked at home, the title names the location of the attacker's city, so only use it as a fallback.
        var place = mail == null ? null
            : BattleReport.FightPositionOf(mail) ?? mail.title.subhead?.args.Find(arg => arg.coordv != null)?.coordv;
        placeText.Value = place == null ? "" : $"X:{place.Units.X:N0} Y:{place.Units.Z:N0}";
    }
}
