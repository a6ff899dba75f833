namespace Skeln;

[Later("Toolkit")]
public static class InputMgr
{
    public static void Init() { }
    public static void Update() { }
}
