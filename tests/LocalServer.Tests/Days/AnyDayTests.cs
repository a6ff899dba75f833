/*
 * Lets a seeded Somebody act at random and compares what its client knows with what a new login
 * would be told.
 */
namespace LocalServer.Tests;

public sealed class AnyDayTests
{
    [Theory]
    [InlineData(9, 1)]
    [InlineData(15, 2)]
    [InlineData(19, 3)]
    [InlineData(24, 4)]
    [InlineData(35, 5)]
    [InlineData(50, 6)]
    public void What_the_client_was_told_matches_the_servers_state_after_random_actions(int stage, int seed)
    {
        var somebody = new Somebody(stage, seed);
        for (int step = 0; step < 50; step++)
        {
            // Checking after each deed means that the last entry in the diary is the one that led
            // to a difference.
            somebody.DoRandomDeed();
            somebody.Compare();
            somebody.CheckLetters();
        }
    }

    [Theory]
    [InlineData(19, 3)]
    [InlineData(35, 5)]
    [InlineData(50, 6)]
    public void After_a_day_away_the_client_is_told_of_all_changes(int stage, int seed)
    {
        var somebody = new Somebody(stage, seed);
        for (int day = 0; day < 8; day++)
        {
            // Nothing is compared before the sleep, so changes from the deeds and from the day
            // away are checked together.
            for (int step = 0; step < 4; step++) somebody.DoRandomDeed();
            somebody.SleepForDay();
            somebody.Compare();
        }
    }
}
