namespace Helper;

/// <summary>The commands of the command line that the client runs itself.</summary>
public static class LocalGM
{
    public static readonly Dictionary<string, Action<string[]>> GMMap = new(StringComparer.OrdinalIgnoreCase)
    {
        ["changeaccount"] = ChangeAccount,
        ["event"] = UIActivityTest.Run,
        ["castskill"] = words => Game.Level.GameSimulation.Cast(int.TryParse(words.FirstOrDefault(), out int skill) ? skill : 0),
    };

    /// <summary>Makes this another device, named by the first word, and enters its account on the same server.</summary>
    public static void ChangeAccount(string[] words)
    {
        if (words is not [{ Length: > 0 } suffix, ..]) return;

        PlatformInfo.I.CreatNewUDID(suffix);
        var login = LoginMgr.I;
        login.ClearCacheAccounts();
        login.SetCharacterOrder(new() { action = CharacterAction.LoginServer, serverid = login.loginData.serverid }, 0);
        login.SaveAccounts();
        Main.ReStart();
    }
}
