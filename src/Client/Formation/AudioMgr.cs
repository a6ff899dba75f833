namespace Dizi;

[Later("Formation")]
public static class AudioMgr
{
    public static void Initialize(string rootName) { }
}
