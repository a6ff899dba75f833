using System.Reflection;
using THelper;

namespace Testing;

public sealed class SessionEndTests
{
    static readonly Assembly client = typeof(LPlayer).Assembly;

    /// <summary>
    /// Managers that outlive a session. They may store the account and its list of characters, but nothing that belongs to a character.
    /// Managers of a session derive from <see cref="SessionIns{T}"/> instead.
    /// </summary>
    static readonly string[] lasting =
    [
        "AdTimingMgr", "BindGameData", "BuffActiveSuccTips", "CfgDisplayKey", "ClientJumpMgr", "CloudEffectManager", "FBTrackEvent",
        "GameData", "GameNotifyMgr",
        "GradeMgr", "HeadIconManage", "LPay", "LPreLoadMgr", "LogMgr", "LoginMgr", "MaskGameData", "PlatformInfo", "PlayerTriggerPrefMgr",
        "PopupManager",
        "PowerFloatTips", "PushMgr", "ReconnectManager", "SDK", "SceneManager", "SpriteEffectMgr", "TopResourceMgr",
        "UIBubbleTipsMgr",
    ];

    [Fact]
    public void Only_the_listed_managers_outlive_the_session()
    {
        var outliving = client.GetTypes()
            .Where(type => type.BaseType is { IsGenericType: true } known && known.GetGenericTypeDefinition() == typeof(Ins<>));

        Assert.Equal(lasting, outliving.Where(type => !type.IsAbstract).Select(type => type.Name).Order(StringComparer.Ordinal));
    }

    [Fact]
    public void After_a_logout_the_next_player_finds_nothing_of_the_first() => Play.AtStage(6, game =>
    {
        HashSet<object> ended = new(ReferenceEqualityComparer.Instance);
        Leftovers.Find(client, thing => thing is ISessionIns && !ended.Add(thing));
        long first = LPlayer.I.PlayerID;
        string? name = LPlayer.I.GetPlayerName();

        game.OpenCharacters();
        game.CreateCharacter("Server_1");
        game.Seconds(5);

        Assert.NotEqual(first, LPlayer.I.PlayerID);
        Assert.True(ended.Count > 50);
        var found = Leftovers.Find(
            client,
            thing => ended.Contains(thing) || thing is long id && id == first || thing is string text && text == name,
            closed: thing => thing is AuthAck or LoginMgr or RankData); // They list all characters of the account or server.
        Assert.True(found.Count == 0, string.Join('\n', found));
    });
}
