namespace Guide;

[Later("Tutorial")]
public static class GuideConfig
{
    /// <summary>Reports a moment of the game; true when a guide starts on it.</summary>
    public static bool DoTriigerGuide(TriggerGuideEnum type, string param, bool noCheckSave = false) => false;
    public static void UpdateGuideRecord(List<string> records) { }
}
