namespace GameState;

[Later("Login")]
public static class GSSwitchMgr
{
    public static void AbortCurrentStage() { }

    public static void AddStage(object stage) { }
    public static bool IsCurrentStageGamePlay() => false;
    public static void Update() { }
    public static void LateUpdate() { }
}
