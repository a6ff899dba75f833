namespace Plorn.Login;

/// <summary>The sign-in channels. Elsewhere it goes by the alias <c>AuthPlatform</c>, since the engine layer has this name too.</summary>
public enum Platform { Facebook = 1, Apple, GooglePlusV3, HuaweiHms, OpenWeixin, Anonymous = 7, Phone, Email, Unknown }

public enum ResultCode { OK = 1, Error }

public readonly record struct ChannelAnswer(ResultCode Code, string Message, object? Data)
{
    public bool IsOk => Code == ResultCode.OK;

    public static ChannelAnswer Ok(string message = "", object? data = null) => new(ResultCode.OK, message, data);
    public static ChannelAnswer Error(string message, object? data = null) => new(ResultCode.Error, message, data ?? "");

    /// <summary>Lets a step that knows its answer at once return it like any other.</summary>
    public static implicit operator Task<ChannelAnswer>(ChannelAnswer answer) => Task.FromResult(answer);
}

/// <summary>One channel by which a player can prove who they are.</summary>
public abstract class Proxy(Platform mode)
{
    /// <summary>Who signed in last, with whichever channel. Its id and token are what the platform is shown.</summary>
    public static SDKAuthChannelUserInfo Identity { get; protected set; } = new();

    public Platform mode { get; } = mode;

    protected SDKAuthInitparameter? CurrentParam => SDKAuth.GetSDKAuthInitialedParameter(mode);

    /// <param name="key">What the channel knows the application by, where it needs that.</param>
    public abstract Task<ChannelAnswer> Init(string? key);
    public abstract Task<ChannelAnswer> Login();
    public abstract Task<ChannelAnswer> Logout();

    /// <summary>Signs in without asking the player, if the channel remembers them.</summary>
    public abstract Task<ChannelAnswer> RefreshAccessToken();

    public virtual Task<ChannelAnswer> GetUserInfoWithThirdChannel() => ChannelAnswer.Ok();
}
