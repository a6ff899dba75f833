using Script.Logo;

namespace Plorn;

[Later("Sdk")]
public static class Foundation
{
    public static string GetUDID() => $"{Logo.VarifyAndroidID()}${Logo.VarifyGUID()}";
    public static string GetDeviceModel() => Device.Model;
    public static string GetOperatingSystem() => Device.OS;
}
