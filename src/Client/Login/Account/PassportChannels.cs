using System.Text;

namespace Logic;

/// <summary>The first sign-in channel of the account window. Signs in with a passport.</summary>
sealed class FirstPassportChannel : IGoogleSignIn
{
    /// <summary>Error code of the channel's library if the player cancels.</summary>
    const string Cancelled = "12501";

    public Task<bool> Initialize(string clientId) => Task.FromResult(true);

    public async Task<GoogleResult> Login()
    {
        if (await PassportSignIn.Show(number: 1) is not { } passport) return new(null, Cancelled);

        string profile = JsonMembers.Write(("displayName", passport.Name));
        return new(new GoogleAccount(passport.Id, passport.Proof, Email: "", profile));
    }

    public Task<bool> Logout() => Task.FromResult(true);
}

/// <summary>The second sign-in channel of the account window, also with a passport.</summary>
sealed class SecondPassportChannel : IFacebookSignIn
{
    string name = "";

    public IReadOnlyList<string> AppIds => [];

    public FacebookToken? Current { get; private set; }

    public string GraphAddress => "";

    public Task Initialize() => Task.CompletedTask;

    public async Task<FacebookResult> LogIn(string[] permissions)
    {
        if (await PassportSignIn.Show(number: 2) is not { } passport) return new(null, Cancelled: true);

        name = passport.Name;
        Current = new(passport.Proof, passport.Id, DateTime.MaxValue);
        return new(Current);
    }

    /// <summary>Renews the sign-in with the device's passport, unless the player is about to choose one.</summary>
    public Task<FacebookResult> Refresh() =>
        PassportSignIn.Use == PassportUse.None ? LogIn([]) : Task.FromResult(new FacebookResult(null, "The player is asked."));

    public void LogOut() => Current = null;

    public Task<HttpAnswer> Query(string path)
    {
        string profile = JsonMembers.Write(("first_name", name), ("last_name", ""), ("email", ""));
        return Task.FromResult(new HttpAnswer(Success: true, "", Encoding.UTF8.GetBytes(profile)));
    }

    public Task<string> AppLink() => Task.FromResult("");
}
