namespace Guide;

/// <summary>
/// The tutorial's table. The game reports triggers here, and the rows with that trigger become the steps of the overlay.
/// The server remembers which guides a player has seen.
/// </summary>
public static partial class GuideConfig
{
    public const string LOCAL_SAVE_KEY_DESTORTY_ARMY = "DESTORYARMY";
    public const string LOCAL_SAVE_KEY_DESTORTY_ARMY_NUM = "DESTORYARMYNUM";
    public const string LOCAL_SAVE_KEY_LEVEL_BATTLE_HERO_SKILL = "LEVEL_BATTLE_HERO_SKILL";
    public const string LOCAL_SAVE_KEY_FORMATION_SOLDIER_SYNTHESIS = "LEVEL_SOLDIER_SYNTHESIS";

    const float WindowSettleSeconds = .5f;

    /// <summary>The table has no such row at present.</summary>
    const int RowWithFlyingHand = 3002;

    /// <summary>Contains an id once for each time it was saved.</summary>
    static List<string> guideRecords = [];

    /// <summary>The rows by trigger, and the tables they were read from.</summary>
    static (TableSet? Tables, ILookup<int, CR8Guide> Rows) triggerGuideDic;

    /// <summary>Timer of a guide that is waiting for its window to settle; 0 if there is none.</summary>
    static int delayTimerID;

    public static void WatchWindows() => EventMgr.RegisterEvent(
        TEventType.UIOpening, (string window) => { DoTriigerGuide(TriggerGuideEnum.OpenUI, window); }, nameof(GuideConfig));

    /// <summary>Reports a trigger. Returns true if it starts a guide.</summary>
    /// <param name="noCheckSave">Whether to show the guide even if it has been seen before, without recording it. Only tests do.</param>
    public static bool DoTriigerGuide(TriggerGuideEnum type, string param, bool noCheckSave = false)
    {
        // The window of the waiting guide may no longer be on top.
        if (type == TriggerGuideEnum.OpenUI && delayTimerID != 0)
        {
            CancelWaitingGuide();
            return false;
        }

        var data = new UIGuidData { guidItems = [.. StepsOf(type, param)] };
        if (data.guidItems.Count == 0) return false;

        bool isShownOnce = !noCheckSave && !data.guidItems[0].isRepeat;
        if (isShownOnce && !TryMarkSeen(RecordOf(type, param))) return false;

        if (type == TriggerGuideEnum.OpenUI)
            StartWhenSettled(data);
        else
            UIGuid.StartGuid(data, forceGuid: true);
        return true;
    }

    public static bool DoTriigerGuide(TriggerGuideEnum type, int param, bool noCheckSave = false) =>
        DoTriigerGuide(type, $"{param}", noCheckSave);

    /// <summary>Reports the trigger of this row.</summary>
    public static bool DoTriigerGuide(int guideCfgId, bool noCheckSave = false) =>
        CH<CR8Guide>.I(guideCfgId) is { } row && DoTriigerGuide((TriggerGuideEnum)row.TriggerType, row.TriggerParam, noCheckSave);

    /// <summary>Returns a trigger's steps without starting them.</summary>
    public static IEnumerable<UIGuidItem> StepsOf(TriggerGuideEnum type, string param) =>
        RowsOf(type).Where(row => row.TriggerParam == param).Select(ToStep);

    /// <summary>Records a guide as seen without showing it.</summary>
    public static void SkipGuide(TriggerGuideEnum type, string param) => TryMarkSeen(RecordOf(type, param));

    public static bool WasSeen(string record) => guideRecords.Contains(record);

    /// <summary>Records that the player has seen a guide. Returns false if they had already seen it.</summary>
    public static bool TryMarkSeen(string record)
    {
        if (WasSeen(record)) return false;

        SaveGuideRecord(record);
        return true;
    }

    public static bool CheckGuideRecord(string id, out int count)
    {
        count = guideRecords.Count(record => record == id);
        return count > 0;
    }

    public static void SaveGuideRecord(string id)
    {
        guideRecords.Add(id);
        MessageMgr.Send(new PlayerNewGuidReq { id = id });
    }

    public static void UpdateGuideRecord(List<string>? records) => guideRecords = records ?? guideRecords;

    static string RecordOf(TriggerGuideEnum type, string param) => $"{type}_{param}";

    static void StartWhenSettled(UIGuidData data) => delayTimerID = NTimer.CountDown(WindowSettleSeconds, () =>
    {
        UIGuid.StartGuid(data, forceGuid: true);
        delayTimerID = 0;
    });

    static void CancelWaitingGuide()
    {
        if (delayTimerID != 0) NTimer.Destroy(delayTimerID);
        delayTimerID = 0;
    }

    static IEnumerable<CR8Guide> RowsOf(TriggerGuideEnum type)
    {
        if (triggerGuideDic.Tables != TableSet.Current)
            triggerGuideDic = (TableSet.Current, TableSet.Current.All<CR8Guide>().ToLookup(row => row.TriggerType));
        return type >= TriggerGuideEnum.AtLevel ? triggerGuideDic.Rows[(int)type] : [];
    }

    static UIGuidItem ToStep(CR8Guide row)
    {
        bool speaks = GuideHelper.IsFilled(row.DialogueTxt);
        var dialog = speaks ? GuideHelper.DialogOf(row) : null;
        dialog?.showHelpAni = row.Id == RowWithFlyingHand;
        return new UIGuidItem
        {
            UIName = row.ClassName,
            UIItem = row.Targat,
            figherOffset = GuideHelper.ToPoint(row.FingerOffest),
            guidDialog = dialog,
            audioID = speaks ? 0 : row.Dubbing,
            Dialogue = row.Dialogue,
            DialogueOffset = GuideHelper.ToPoint(row.DialogueOffset),
            isRepeat = row.Repeat == 1,
            hideFinger = row.Finger == 0,
            slide = row.Action == 2,
            startDelay = row.StartDelayTime,
            isEnforce = row.Mandatory == 1,
            HideBGMask = row.Mask == 0,
            OverEvent = row.OverEvent,
            BeforeEvents = row.BeforeEvents,
        };
    }
}
