using Channels = Plorn.SDKLogin;

namespace Logic;

/// <summary>What the player has asked for, which the passport's sheet then says.</summary>
public enum PassportUse
{
    /// <summary>Nothing: the passport with which this device plays is shown without a word.</summary>
    None,
    Link,
    SignIn,
}

/// <summary>Who has shown a passport, and what proves it. Never log or store it.</summary>
public sealed record ShownPassport(string Id, string Name, string Proof);

/// <summary>
/// The passports of the server on this machine: a name and a password, which stand behind both sign-in channels of the account window.
/// </summary>
public static class PassportSignIn
{
    const string NoAnswer = "ERRCODE_framework";

    /// <summary>Together they last as long as a login waits for its sign-in.</summary>
    const int Attempts = 5;
    const float SecondsBetweenAttempts = 3;

    /// <summary>The sheet opens only for a player who waits for it: a login under way asks for nothing.</summary>
    public static PassportUse Use { get; set; }

    /// <summary>Must be called before the first login, which may come before the service platform is up.</summary>
    public static void Register()
    {
        Use = PassportUse.None;
        Channels.Register(new SDKAuthGoogle(new FirstPassport()));
        Channels.Register(new FBLoginProxy(new SecondPassport()));
    }

    /// <summary>Null when the player has closed the sheet, or when this device plays with its own account.</summary>
    internal static async Task<ShownPassport?> Show(int number)
    {
        if (Use == PassportUse.None) return await Renew();

        var sheet = new AccountSheetData { Number = number, Use = Use };
        PopupManager.I.ShowDialog<AccountSheet>(sheet);
        return await sheet.Answer;
    }

    /// <summary>
    /// Asks the server whether this device plays with a passport. Silence must not lead into the device's own account.
    /// </summary>
    static async Task<ShownPassport?> Renew()
    {
        for (int attempt = 1; ; attempt++)
        {
            var (passport, refusal) = await Ask("renew", ("device", SDK.I.Udid));
            if (refusal != NoAnswer || attempt == Attempts) return passport;

            await Wait.RealSeconds(SecondsBetweenAttempts);
        }
    }

    /// <summary>The passport, or the key of the text that says why there is none.</summary>
    internal static async Task<(ShownPassport? Passport, string Refusal)> Ask(string call, params (string Name, object? Value)[] fields)
    {
        var answer = await SDKCore.Send(Names.ServerName.Auth, $"/passport/{call}", SDKCore.Method.Post,
            fields.ToDictionary(field => field.Name, field => field.Value));
        if (!answer.Success || answer.Members is not { } members) return (null, NoAnswer);

        return members.Text("proof") is { Length: > 0 } proof
            ? (new(members.Text("id"), members.Text("name"), proof), "")
            : (null, members.Text("refusal"));
    }
}
