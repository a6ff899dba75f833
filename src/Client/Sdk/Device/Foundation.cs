using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using Microsoft.Win32;

namespace Plorn;

/// <summary>Information about the device and the application. Values missing on desktops are empty or -1 (location: 9999).</summary>
public static partial class Foundation
{
    const float NoLocation = 9999;

    public static void Init(bool judgetADID, bool useAndroidID, Action<bool>? callback) =>
        KRVOpenUDID.Init(judgetADID, useAndroidID, callback);

    /// <summary>The only credential of an anonymous player, so never log it.</summary>
    public static string GetUDID() => KRVOpenUDID.GetUDID();

    /// <summary>Returns the id of this installation instead of a device id.</summary>
    public static string AndroidID() => KRVOpenUDID.GetDeviceUniqueIdentifier();
    public static string[] OpenUUIDs() => [AndroidID()];

    // Desktops have no advertising or messaging ids.
    public static bool IsPlayServicesAvailable() => false;
    public static string GoogleAdvertisingID() => "";
    public static string FireBaseInstanceID() => "";
    public static bool RequestGoogleAdvertisingIDAsync(Action<string>? response) => RespondEmpty(response);
    public static bool RequestFireBaseInstanceIDAsync(Action<string>? response) => RespondEmpty(response);

    public static string PlatformName() => OperatingSystem.IsWindows() ? "WINDOWS"
        : OperatingSystem.IsMacOS() ? "OSX"
        : "LINUX";
    public static string BundleIdentifier() => BuildSettings.Get("bundle_id");
    public static string AppVersion() => App.Version;
    public static string GetURLScheme() => App.StartLink;
    public static string OSVersion() => $"{Environment.OSVersion.Version}";
    public static string OSVerison() => OSVersion();
    public static string GetOperatingSystem() => Device.OS;
    public static string GetDeviceModel() => Device.Model;

    /// <summary>Returns the model, since the name of a computer often contains that of its owner.</summary>
    public static string DeviceName() => Device.Model;
    public static string GetProcessorType() => $"{RuntimeInformation.ProcessArchitecture}";
    public static string GetProcessorCount() => $"{Device.ProcessorCount}";

    /// <summary>Returns the processor's frequency in megahertz, or an empty string if it is unknown.</summary>
    public static string GetProcessorFrequency() =>
        OperatingSystem.IsWindows()
            ? $"{Registry.GetValue(@"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\CentralProcessor\0", "~MHz", null)}"
            : $"{ReadSystemNumber("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") / 1000}";

    public static string GetGPUName() => Device.GraphicsName;
    public static string GetGPUMemorySize() => "";
    public static string GetGPUType() => "OpenGLCore";
    public static string GraphicsDeviceVersion() => "OpenGL 3.3";
    public static string LocaleLanguageCode() => ZrIso639.CodeOf(Device.Language);
    public static string LocaleCountryCode() => Device.Language.Split('-') is [_, .., { Length: 2 } country] ? country : "";
    public static int DeviceRootState() => -1;
    public static int SimulatorState() => -1;
    public static string MACAddress() => "";
    public static float Latitude() => NoLocation;
    public static float Longitude() => NoLocation;
    public static float Altitude() => NoLocation;

    /// <summary>Returns 0 if there is no network, or else 2 for a local network.</summary>
    public static int CurrentNetworkReachability() => NetworkInterface.GetIsNetworkAvailable() ? 2 : 0;
    public static string CurrentNetworkName() => CurrentNetworkReachability() == 0 ? "" : "wifi";
    public static string GetNetworkState() => CurrentNetworkReachability() == 0 ? "NoNetwork" : "WIFI";

    // In megabytes.
    public static int GetMemorySize() => Device.MemoryMegabytes;
    public static int GetUnusedMemory() => GetMemorySize() - (int)(GC.GetGCMemoryInfo().MemoryLoadBytes >> 20);
    public static int GetCurrentAppUsedMemory() => (int)(Environment.WorkingSet >> 20);

    /// <summary>Returns the charge level from 0 to 1.</summary>
    public static float GetBattery() => ReadSystemNumber("/sys/class/power_supply/BAT0/capacity") / 100f ?? -1;

    /// <summary>In degrees Celsius.</summary>
    public static float GetBatteryTemperature() => ReadSystemNumber("/sys/class/power_supply/BAT0/temp") / 10f ?? -1;

    /// <summary>2 charging, 3 discharging, 4 not charging, 5 full.</summary>
    public static int GetBatteryStatus() =>
        ReadSystemLine("/sys/class/power_supply/BAT0/status") switch
        {
            "Charging" => 2,
            "Discharging" => 3,
            "Not charging" => 4,
            "Full" => 5,
            _ => -1,
        };

    /// <summary>Returns the raw values of the system's sensors, usually in thousandths of a degree Celsius.</summary>
    public static string[] GetCPUTemperature()
    {
        string[] sensors = ["thermal/thermal_zone1/temp", "thermal/thermal_zone0/temp", "hwmon/hwmon0/device/temp1_input"];
        return [.. sensors.Select(sensor => ReadSystemLine($"/sys/class/{sensor}")).Where(line => line != "")];
    }

    public static Rect ScreenSafeArea() => Screen.SafeArea;
    public static float ScreenSafeAreaMinX() => Screen.SafeArea.Min.X;
    public static float ScreenSafeAreaMinY() => Screen.SafeArea.Min.Y;
    public static float ScreenSafeAreaMaxX() => Screen.SafeArea.Max.X;
    public static float ScreenSafeAreaMaxY() => Screen.SafeArea.Max.Y;
    public static int ScreenWidth() => Screen.Width;
    public static int ScreenHeight() => Screen.Height;

    /// <summary>Returns a JSON object for the service platform and the analytics.</summary>
    public static string DeviceInfo() => JsonMembers.Write(
        ("model", GetDeviceModel()),
        ("memory", $"{GetMemorySize()}"),
        ("os", GetOperatingSystem()),
        ("CPUCou", GetProcessorCount()),
        ("CPUFre", GetProcessorFrequency()),
        ("CPUTyp", GetProcessorType()),
        ("GPUNam", GetGPUName()),
        ("GPUMem", GetGPUMemorySize()),
        ("GPUTyp", GetGPUType()),
        ("GPUVersion", GraphicsDeviceVersion()),
        ("GameDefaultQuality", $"{GetDefaultQuality()}"),
        ("network", GetNetworkState()));

    static bool RespondEmpty(Action<string>? response)
    {
        response?.Invoke("");
        return response != null;
    }

    static int? ReadSystemNumber(string path) => int.TryParse(ReadSystemLine(path), out int number) ? number : null;

    static string ReadSystemLine(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadLines(path).FirstOrDefault("") : "";
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return ""; // Reading a disabled sensor fails.
        }
    }
}
