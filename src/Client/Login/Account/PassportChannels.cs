using System.Text;

namespace Logic;

sealed class FirstPassport : IGoogleSignIn
{
    /// <summary>What the channel's library answers when the player turns back.</summary>
    const string Cancelled = "12501";

    public Task<bool> Initialize(string clientId) => Task.FromResult(true);

    public async Task<(bool Success, string Id, string IdToken, string Email, string Extension)> Login() =>
        await PassportSignIn.Show(number: 1) is { } passport
            ? (true, passport.Id, passport.Proof, "", JsonMembers.Write(("displayName", passport.Name)))
            : (false, "", "", "", Cancelled);

    public Task<bool> Logout() => Task.FromResult(true);
}

sealed class SecondPassport : IFacebookSignIn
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

    /// <summary>Whoever waits for the sheet wants to choose.</summary>
    public Task<FacebookResult> Refresh() =>
        PassportSignIn.Use == PassportUse.None ? LogIn([]) : Task.FromResult(new FacebookResult(null, "The player is asked."));

    public void LogOut() => Current = null;

    public Task<HttpAnswer> Query(string path)
    {
        string profile = JsonMembers.Write(("first_name", name), ("last_name", ""), ("email", ""));
        return Task.FromResult(new HttpAnswer(true, "", Encoding.UTF8.GetBytes(profile)));
    }

    public Task<string> AppLink() => Task.FromResult("");
}
