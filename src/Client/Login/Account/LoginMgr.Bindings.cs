namespace Logic;

// The sign-in channels that are linked to the account, by their auth types.
public sealed partial class LoginMgr
{
    /// <summary>The channels as listed by the server. Channels that were linked later have no user name yet.</summary>
    readonly List<Account> bindings = [];

    public static IReadOnlyList<string> Account_BindingTypes => I.bindings.ConvertAll(binding => binding.userType);

    public void SetAccountInfo(AccountInfo? info)
    {
        bindings.Clear();
        bindings.AddRange(info?.accounts ?? []);
    }

    public void AddBingInfo(string type)
    {
        if (!IsAccountBinding(type)) bindings.Add(new() { userType = type });
    }

    public void DeleteAccountBinding(string type)
    {
        if (FindBinding(type) is { } binding) bindings.Remove(binding);
    }

    public bool IsAccountBinding(string type) => FindBinding(type) != null;

    /// <summary>Whether the channel is linked under that name. Anything after an "@" in the given name is ignored.</summary>
    public bool GetAccountEq(string type, string accountName) => FindBinding(type)?.userName == accountName.Split('@')[0];

    public string GetAccountNameBinded(string type) => FindBinding(type)?.userName ?? "";

    Account? FindBinding(string type) => bindings.Find(binding => binding.userType == type);
}
