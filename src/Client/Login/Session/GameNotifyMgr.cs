using G4;

namespace Logic;

/// <summary>Schedules notifications that the device shows at a given local time. A new one replaces any with the same id.</summary>
public sealed class GameNotifyMgr : Ins<GameNotifyMgr>
{
    readonly Dictionary<GameNotifyType, GameNotifyTemplate> templates = [];

    public GameNotifyMgr() => Init();

    public void Init()
    {
        DeInit();
        RegisterTemplate(GameNotifyType.CustomNotify, new GameNotifyCustomTemplate());
    }

    public void DeInit() => templates.Clear();

    /// <summary>Throws if the type already has a template.</summary>
    public void RegisterTemplate(GameNotifyType type, GameNotifyTemplate template) => templates.Add(type, template);

    public GameNotifyTemplate? GetTemplateByType(GameNotifyType type) => templates.GetValueOrDefault(type);

    public GameNotify? CreateCustomNtf(int id, string title, string content, DateTime time, string? icon) =>
        GetTemplateByType(GameNotifyType.CustomNotify)?.CreateNotify(new GameNotifyCustomParams(id, title, content, time, icon));

    public void ScheduleGameNotify(int id, string title, string content, DateTime time, string? icon = null) =>
        Schedule(CreateCustomNtf(id, title, content, time, icon));

    public void Schedule(GameNotify? notify)
    {
        if (notify != null)
            PushMgr.I.ScheduleNotification(notify.Id, notify.Title, notify.Content, notify.NotifyTime, notify.Icon);
    }

    public void CancelSchedule(long id) => PushMgr.I.CancelNotification((int)id);
}
