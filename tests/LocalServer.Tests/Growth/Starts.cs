namespace LocalServer.Tests;

sealed partial class TestPlayer
{
    /// <summary>Creates a player with the given assets, and with tables in which heroes can be upgraded in every way.</summary>
    public static TestPlayer Owning(params Amount[] belongings)
    {
        var player = New(GrowthTables.New());
        player.Grant(belongings);
        return player;
    }

    /// <summary>The hero with this index, counted from 0 in the order of joining.</summary>
    public HeroData Hero(int index) => Player.Heroes.All.ElementAt(index);

    /// <summary>Asserts that the request is refused with this code and changes nothing.</summary>
    public void AssertRefused(IMessage request, ErrCode expected)
    {
        string before = SavedState();
        Send(request);

        var answer = Assert.Single(Received);
        Assert.Equal(expected, Assert.IsAssignableFrom<IResultMessage>(answer).Result);
        Assert.Equal(before, SavedState());
    }
}
