namespace Logic;

public enum GameNotifyType { CustomNotify, QueueNotify }

public sealed record GameNotify(int Id, string Title, string Content, string? Icon, DateTime NotifyTime);

public record GameNotifyParams(long NotifyId);

public sealed record GameNotifyCustomParams(long NotifyId, string Title, string Content, DateTime NotifyTime, string? Icon)
    : GameNotifyParams(NotifyId);

/// <summary>Makes notifications of one <see cref="GameNotifyType"/> from their parameters.</summary>
public abstract class GameNotifyTemplate
{
    /// <summary>Returns null if the parameters are for another type of notification.</summary>
    public abstract GameNotify? CreateNotify(GameNotifyParams? parameters);
}

public sealed class GameNotifyCustomTemplate : GameNotifyTemplate
{
    public override GameNotify? CreateNotify(GameNotifyParams? parameters) =>
        parameters is GameNotifyCustomParams custom
            ? new((int)custom.NotifyId, custom.Title, custom.Content, custom.Icon, custom.NotifyTime)
            : null;
}
