using HarmonyLib;
using Script.Logo;
using Skeln;

namespace SamplePatch;

/// <summary>A sample hot patch. A prefix that returns false replaces the method that it names.</summary>
[HarmonyPatch]
static class Patch
{
    [HarmonyPrefix, HarmonyPatch(typeof(AppInfo), nameof(AppInfo.Version), MethodType.Getter)]
    static bool Version(out string __result)
    {
        __result = "7.7.7";
        return false;
    }

    [HarmonyPrefix, HarmonyPatch(typeof(Main), nameof(Main.Init))]
    static bool Init()
    {
        Console.WriteLine($"Patched start of {LogoLoading.ins!.m_VersionText.Value}");
        App.Quit();
        return false;
    }
}
