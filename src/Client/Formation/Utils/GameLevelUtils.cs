namespace Dizi.Game.Utils;

/// <summary>The pace of a fight, and the enemies of a level as numbers.</summary>
public static class GameLevelUtils
{
    static float baseRate = 1, scaleBeforePause = 1;

    /// <summary>The pace that the player has chosen; slow motion and the like multiply it.</summary>
    public static void SetTimeBaseRate(float rate)
    {
        if (rate != baseRate) Clock.Scale = baseRate = rate;
    }

    public static void ResetTimeBaseRate() => Clock.Scale = baseRate = 1;

    public static void SetTimeScale(float value) => Clock.Scale = baseRate * value;

    /// <summary>A second pause doesn't forget the pace that the first has stopped.</summary>
    public static void PauseTimeScale()
    {
        if (Clock.Scale != 0) (scaleBeforePause, Clock.Scale) = (Clock.Scale, 0);
    }

    public static void ResumeTimeScale() => Clock.Scale = scaleBeforePause;

    /// <summary>Null when the row is missing.</summary>
    public static List<int[]>? LoadGameLevelFormation(int level) =>
        CH<CLevel>.I(level)?.Formation is { } lines ? TableSet.ReadFormation(lines) : null;

    /// <inheritdoc cref="LoadGameLevelFormation"/>
    public static List<int[]>? LoadGameLevelSpecialFormation(int levelId) =>
        CH<CLevelSpecialCustom>.I(levelId)?.Formation is { } lines ? TableSet.ReadFormation(lines) : null;
}
