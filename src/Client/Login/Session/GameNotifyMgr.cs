using G4;

namespace Logic;

public enum GameNotifyType { CustomNotify, QueueNotify }

public sealed record GameNotify(int Id, string Title, string Content, string? Icon, DateTime NotifyTime);

public record GameNotifyParams(long NotifyId);

public sealed record GameNotifyCustomParams(long NotifyId, string Title, string Content, DateTime NotifyTime, string? Icon)
    : GameNotifyParams(NotifyId);

public abstract class GameNotifyTemplate
{
    /// <summary>Null for parameters of another kind.</summary>
    public abstract GameNotify? CreateNotify(GameNotifyParams? parameters);
}

public sealed class GameNotifyCustomTemplate : GameNotifyTemplate
{
    public override GameNotify? CreateNotify(GameNotifyParams? parameters) =>
        parameters is GameNotifyCustomParams custom
            ? new((int)custom.NotifyId, custom.Title, custom.Content, custom.Icon, custom.NotifyTime)
            : null;
}

/// <summary>Notifications that the device shows at a given local time. A new one replaces the one with its id.</summary>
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

    /// <summary>Throws for a type that has a template already.</summary>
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
