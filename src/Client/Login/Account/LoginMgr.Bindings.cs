namespace Logic;

// The sign-in channels that lead to the account, by their auth types.
public sealed partial class LoginMgr
{
    public static readonly List<string> Account_BindingTypes = [];

    AccountInfo? accountInfo;

    public void SetAccountInfo(AccountInfo? info)
    {
        accountInfo = info;
        Account_BindingTypes.Clear();
        Account_BindingTypes.AddRange(info?.accounts.Select(account => account.userType) ?? []);
    }

    public void AddBingInfo(string type)
    {
        if (!IsAccountBinding(type)) Account_BindingTypes.Add(type);
    }

    public void DeleteAccountBinding(string type) => Account_BindingTypes.Remove(type);
    public bool IsAccountBinding(string type) => Account_BindingTypes.Contains(type);

    /// <summary>Whether that is the name bound for the channel. What follows an "@" doesn't count.</summary>
    public bool GetAccountEq(string type, string accountName) => FindBinding(type)?.userName == accountName.Split('@')[0];

    public string GetAccountNameBinded(string type) => FindBinding(type)?.userName ?? "";

    Account? FindBinding(string type) => accountInfo?.accounts.Find(account => account.userType == type);
}
