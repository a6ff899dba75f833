using System.Net.NetworkInformation;

namespace Skeln;

/// <summary>What the game asks of the machine it runs on.</summary>
public static class PlatformUtility
{
    /// <summary>Opens the game's page in the store, in the browser. A build that no store sells has none.</summary>
    public static void OpenMarket()
    {
        if (BuildSettings.Get("store_page") is { Length: > 0 } page) App.OpenAddress(page + AppInfo.BundleID);
    }

    /// <summary>Ends the program, its local server included, and then starts it again.</summary>
    public static void RestartGame() => Relaunch.Request();

    public static void QuitGame() => App.Quit();

    /// <summary>The ids by which adverts know a phone. A desktop has none.</summary>
    public static string GetIDFA() => "";
    public static string GetIDFV() => "";

    /// <summary>"wifi" for any local network, "wwan" when there is only a mobile one, else "".</summary>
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

    /// <summary>Waits only for the frame's end: a desktop grants without being asked, or asks by itself at the first use.</summary>
    public static IEnumerator RequestPermission(string permission)
    {
        yield return Wait.EndOfFrame;
    }
}
