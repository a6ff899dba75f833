using Channels = Plorn.SDKLogin;

namespace Logic;

/// <summary>The purpose for which the player needs a passport, as shown on the passport's sheet.</summary>
public enum PassportUse
{
    /// <summary>Nothing. The device's current passport is renewed without asking the player.</summary>
    None,
    Link,
    SignIn,
}

/// <summary>The owner of a passport, and the proof of their identity. Never log or store it.</summary>
public sealed record PassportCredentials(string Id, string Name, string Proof);

/// <summary>
/// Signs in with the passports of the local server, each of which is a name and a password. Both sign-in channels of the account window use
/// them.
/// </summary>
public static class PassportSignIn
{
    const string NoAnswer = "ERRCODE_framework";

    /// <summary>The pauses between the attempts take almost as long as a login waits for its sign-in.</summary>
    const int MaxAttempts = 5;
    const float SecondsBetweenAttempts = 3;

    /// <summary>The sheet only opens if this is set, since a login in progress must not ask the player for a passport.</summary>
    public static PassportUse Use { get; set; }

    /// <summary>Must be called before the first login, which may come before the service platform is up.</summary>
    public static void Register()
    {
        Use = PassportUse.None;
        Channels.Register(new SDKAuthGoogle(new FirstPassportChannel()));
        Channels.Register(new FBLoginProxy(new SecondPassportChannel()));
    }

    /// <summary>
    /// Returns null if the player closes the sheet, if this device uses its own account, or if the server doesn't answer.
    /// </summary>
    internal static async Task<PassportCredentials?> Show(int number)
    {
        if (Use == PassportUse.None) return await Renew();

        var sheet = new AccountSheetData { Number = number, Use = Use };
        PopupManager.I.ShowDialog<AccountSheet>(sheet);
        return await sheet.Result;
    }

    /// <summary>
    /// Asks the server whether this device uses a passport. Retries if there is no answer, so that the login doesn't use the device's own
    /// account by mistake.
    /// </summary>
    static async Task<PassportCredentials?> Renew()
    {
        for (int attempt = 1; ; attempt++)
        {
            var (passport, refusal) = await Ask("renew", ("device", SDK.I.Udid));
            if (refusal != NoAnswer || attempt == MaxAttempts) return passport;

            await Wait.RealSeconds(SecondsBetweenAttempts);
        }
    }

    /// <summary>Returns the passport, or the text key of the reason for the refusal.</summary>
    internal static async Task<(PassportCredentials? Passport, string Refusal)> Ask(string call,
        params (string Name, object? Value)[] fields)
    {
        var answer = await SDKCore.Send(Names.ServerName.Auth, $"/passport/{call}", SDKCore.Method.Post,
            fields.ToDictionary(field => field.Name, field => field.Value));
        if (!answer.Success || answer.Members is not { } members) return (null, NoAnswer);

        return members.Text("proof") is { Length: > 0 } proof
            ? (new(members.Text("id"), members.Text("name"), proof), "")
            : (null, members.Text("refusal"));
    }
}
