namespace Script.Logo;

[Later("Boot")]
public static class Main
{
    public static void ReStart() { }
}
