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
    public void What_somebody_is_told_is_how_things_are(int stage, int seed)
    {
        var somebody = new Somebody(stage, seed);
        for (int step = 0; step < 50; step++)
        {
            somebody.DoAnything();
            somebody.Compare();
            somebody.Reckon();
        }
    }

    [Theory]
    [InlineData(19, 3)]
    [InlineData(35, 5)]
    [InlineData(50, 6)]
    public void Whoever_comes_back_on_another_day_is_told_what_has_changed(int stage, int seed)
    {
        var somebody = new Somebody(stage, seed);
        for (int day = 0; day < 8; day++)
        {
            for (int step = 0; step < 4; step++) somebody.DoAnything();
            somebody.SleepForADay();
            somebody.Compare();
        }
    }
}
