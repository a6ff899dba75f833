namespace Public;

public static partial class UIHelper
{
    const float CountingStep = .1f;

    /// <summary>Target number of each counting label, by the name of its routine.</summary>
    static readonly Dictionary<string, long> addNumEffectTargets = [];

    /// <summary>
    /// Makes a label count to a number, which is shown in short form at the end. If the label is already counting, only its target changes.
    /// </summary>
    /// <param name="showDiffNum">Whether to show the remaining difference, too. Not used.</param>
    public static void AddNum(
        Text? text, long originNum, long targetNum, float time = 1, bool needThousandFormat = false, bool showDiffNum = false,
        Text? diffText = null, float delay = 0)
    {
        if (text == null) return;

        if (RetargetCount(text, targetNum)) return;

        string name = CountRoutineName(text);
        RoutineMgr.StopRoutine(name);
        RoutineMgr.StartRoutine(AddNumGradually(text, originNum, targetNum, time, showDiffNum, diffText, delay), name);
    }

    /// <returns>Whether the label was counting, and now counts to this number.</returns>
    public static bool RetargetCount(Text text, long targetNum)
    {
        string name = CountRoutineName(text);
        if (!RoutineMgr.HasRoutine(name) || !addNumEffectTargets.ContainsKey(name)) return false;

        addNumEffectTargets[name] = targetNum;
        return true;
    }

    static IEnumerator AddNumGradually(Text text, long originNum, long targetNum, float time, bool showDiffNum, Text? diffText, float delay)
    {
        string name = CountRoutineName(text);
        addNumEffectTargets[name] = targetNum;
        if (delay > 0) yield return Wait.Seconds(delay);

        int steps = (int)(time / CountingStep + .001f);
        for (int step = 0; step < steps && text != null; step++)
        {
            long target = addNumEffectTargets[name];
            long shown = originNum + (target - originNum) * step / steps;
            string rest = showDiffNum && step > 0 ? RemainingText(target - shown) : "";
            text.Value = diffText == null ? $"{shown}{rest}" : $"{shown}";
            diffText.Alive?.Value = rest;
            yield return Wait.Seconds(CountingStep);
        }

        addNumEffectTargets.Remove(name, out long final);
        text.Alive?.Value = UIStringUtils.ExchangeValue(final);
        diffText.Alive?.Value = "";
    }

    static string CountRoutineName(Text text) => $"addNum_{text.InstanceId}";

    static string RemainingText(long rest) => rest switch
    {
        0 => "",
        > 0 => " " + Colored($"+{rest}", "good"),
        _ => " " + Colored($"{rest}", "bad"),
    };
}
