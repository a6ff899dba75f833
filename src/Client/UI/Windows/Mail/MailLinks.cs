namespace UI;

/// <summary>Follows links in letters, which lead to a location on the map or to a web page.</summary>
static class MailLinks
{
    const int KindsRow = 638;
    const int MapLinkKind = 1;

    /// <param name="mayLeaveGame">Whether the link may open a web page. False for titles and for letters by players.</param>
    public static void Follow(string target, int id, bool mayLeaveGame)
    {
        if (target == "" || CH<CR8Config>.I(KindsRow) is not { } kinds) return;

        string? code = kinds.Quintuple.Find(entry => entry.Id == id)?.Typ;
        if (int.TryParse(code, out int kind) && kind == MapLinkKind)
            GoTo(target);
        else if (mayLeaveGame)
            App.OpenUrl(Fill(target));
    }

    // Never include the device id: it is the login of an anonymous player.
    static string Fill(string address) => address
        .Replace("{user_id}", $"{LPlayer.I.PlayerID}")
        .Replace("{user_name}", Uri.EscapeDataString(LPlayer.I.PlayerName))
        .Replace("{device}", Uri.EscapeDataString(Plorn.Foundation.GetDeviceModel()))
        .Replace("{city_lv}", $"{LPlayer.I.GetMainCityLevel()}");

    static void GoTo(string place)
    {
        int[] coordinates = [.. place.Split(',').Select(ParseNumber)];
        if (coordinates is not [var x, var y] || x <= 0 || y <= 0) return;

        MainTabs.GoToPosition(x, y, leaving: PopupManager.I.ClearAllDeepUI);
    }

    /// <summary>Parses a coordinate, which may have a prefix, as in "X:120". Returns 0 if it isn't a number.</summary>
    static int ParseNumber(string part) => int.TryParse(part.Split(':')[^1], out int number) ? number : 0;
}
