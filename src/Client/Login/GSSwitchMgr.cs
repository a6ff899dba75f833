namespace GameState;

[Later("Login")]
public static class GSSwitchMgr
{
    public static void AbortCurrentStage() { }
}
