namespace Plorn.Login;

/// <summary>The sign-in channels. Use the alias <c>AuthPlatform</c> elsewhere, since a namespace also has this name.</summary>
public enum Platform { Facebook = 1, Apple, GooglePlusV3, HuaweiHms, OpenWeixin, Anonymous = 7, Phone, Email, Unknown }

public enum ResultCode { OK = 1, Error }

public readonly record struct ChannelAnswer(ResultCode Code, string Message, object? Data)
{
    public bool IsOk => Code == ResultCode.OK;

    public static ChannelAnswer Ok(string message = "", object? data = null) => new(ResultCode.OK, message, data);
    public static ChannelAnswer Error(string message, object? data = null) => new(ResultCode.Error, message, data ?? "");

    /// <summary>Allows methods to return a result synchronously.</summary>
    public static implicit operator Task<ChannelAnswer>(ChannelAnswer answer) => Task.FromResult(answer);
}

/// <summary>A sign-in channel, which proves the identity of a player.</summary>
public abstract class Proxy(Platform mode)
{
    /// <summary>Identity provided by a channel. Its id and token are sent to the platform.</summary>
    public static SDKAuthChannelUserInfo Identity { get; protected set; } = new();

    public Platform mode { get; } = mode;

    protected SDKAuthInitparameter? CurrentParam => SDKAuth.GetSDKAuthInitialedParameter(mode);

    /// <param name="key">Id of the application for this channel, if it needs one.</param>
    public abstract Task<ChannelAnswer> Init(string? key);
    public abstract Task<ChannelAnswer> Login();
    public abstract Task<ChannelAnswer> Logout();

    /// <summary>Signs in with the stored identity, if there is one, without asking the player.</summary>
    public abstract Task<ChannelAnswer> RefreshAccessToken();

    public virtual Task<ChannelAnswer> GetUserInfoWithThirdChannel() => ChannelAnswer.Ok();
}
