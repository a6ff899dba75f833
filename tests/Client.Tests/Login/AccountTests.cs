using static Logic.CharacterAction;

namespace Client.Tests;

public sealed class AccountTests
{
    static LoginMgr Login => LoginMgr.I;

    [Fact]
    public void Listing_the_account_keeps_the_chosen_character_first_and_pending_requests() => Stage.Run(() =>
    {
        Login.GetCacheAccounts()
            .AddRange([new() { playerid = 42, action = LoginRole }, new() { playerid = 5 }, new() { action = CreatRole }]);

        Login.SetAuthData(
            new AuthAck { characters = [Character(42, lastLogin: 1), Character(9, lastLogin: 2), Character(7, lastLogin: 3)] });

        Assert.Equal(
            [(42, None), (0, CreatRole), (7, None), (9, None)], Login.GetCacheAccounts().Select(role => ((int)role.playerid, role.action)));
    });

    [Fact]
    public void Characters_are_stored_as_json_in_the_order_of_their_fields() => Stage.Run(() =>
    {
        Login.SetCharacterOrder(new() { username = "Ann", playerid = 1L << 40, action = LoginServer }, 0);

        Login.SaveAccounts();
        Login.LoadCacheAccounts();

        Assert.Equal(
            """{"Account_List":[{"username":"Ann","level":0,"AvatarCfgID":0,"headFrameID":""" +
            """0,"headurl":"","logintype":"anonymous","password":"","power":""" +
            """0,"serverid":0,"servername":"","playerid":1099511627776,"lastlogintime":0,"useCustomUrl":false,"action":4}]}""",
            KeyStore.GetString("CacheAccount"));
        Assert.Equal(1L << 40, Login.GetLastCharacter()!.playerid);
    });

    [Theory]
    [InlineData("{")]
    [InlineData("null")]
    [InlineData("""{"Account_List":null}""")]
    [InlineData("""{"Account_List":[null]}""")]
    public void Unreadable_stored_characters_are_ignored(string stored) => Stage.Run(() =>
    {
        KeyStore.Set("CacheAccount", stored);

        Login.Init();

        Assert.Empty(Login.GetCacheAccounts());
    });

    [Fact]
    public void Only_a_failed_unlink_keeps_the_channel_linked() => Stage.Run(() =>
    {
        Login.SetAccountInfo(new() { accounts = [new() { userType = LoginAuthType.Facebook, userName = "ann" }] });
        Assert.True(Login.GetAccountEq(LoginAuthType.Facebook, "ann@example.org"));
        LAccount.I.Init();
        LAccount.I.AccountUnlinkBind(SDKLoginType.Facebook);
        Stage.TakeErrors();

        MessageMgr.Notify(typeof(AccountUnlinkAck), new AccountUnlinkAck { errCode = ErrCodeWrongParam });
        Assert.True(Login.IsAccountBinding(LoginAuthType.Facebook));

        MessageMgr.Notify(typeof(AccountUnlinkAck), new AccountUnlinkAck());
        Assert.False(Login.IsAccountBinding(LoginAuthType.Facebook));
        Assert.False(Login.GetAccountEq(LoginAuthType.Facebook, "ann@example.org"));
    });

    static Character Character(long id, long lastLogin) => new() { playerID = id, lastLogin = lastLogin, meta = new() };
}
