namespace UI;

public static class EvolutionUtils
{
    /// <summary>The tint of a soldier's picture: a shadow until the step is ready.</summary>
    public static Color GetEvolutionStateColor(bool isReady) => isReady ? Color.White : Color.Parse("3C3C3CBD");
}
