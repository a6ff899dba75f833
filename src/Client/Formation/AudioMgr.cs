namespace Dizi;

[Later("Formation")]
public static class AudioMgr
{
    public static void Initialize(string rootName) { }
    public static bool IsPlayMusic { get; set; }
    public static bool IsPlaySound { get; set; }
}
