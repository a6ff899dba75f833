using System.Net.NetworkInformation;

namespace Skeln;

/// <summary>Functions of the operating system that the game needs.</summary>
public static class PlatformUtility
{
    /// <summary>Opens the game's store page in the browser. Does nothing in builds that aren't sold in a store.</summary>
    public static void OpenMarket()
    {
        if (BuildSettings.Get("store_page") is { Length: > 0 } page) App.OpenUrl(page + AppInfo.BundleID);
    }

    /// <summary>Exits the program, including its local server, and starts it again.</summary>
    public static void RestartGame() => Relaunch.Request();

    public static void QuitGame() => App.Quit();

    /// <summary>An id for advertisers that only phones have.</summary>
    public static string GetIDFA() => "";
    public static string GetIDFV() => "";

    /// <summary>Returns "wwan" if all active networks are mobile ones, "" if there are none, otherwise "wifi", even for a cable.</summary>
    public static string GetNetworkType()
    {
        var kinds = NetworkInterface.GetAllNetworkInterfaces()
            .Where(network =>
                network is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
            .Select(network => network.NetworkInterfaceType)
            .ToList();
        if (kinds.Count == 0) return "";

        return kinds.TrueForAll(kind => kind is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2) ? "wwan" : "wifi";
    }

    /// <summary>Only waits for the end of the frame: a desktop needs no permission, or asks for it on first use.</summary>
    public static IEnumerator RequestPermission(string permission)
    {
        yield return Wait.EndOfFrame;
    }
}
