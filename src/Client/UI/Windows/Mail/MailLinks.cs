namespace UI;

/// <summary>The links in letters lead to a place on the map or to a page outside the game.</summary>
static class MailLinks
{
    const int KindsRow = 638;
    const int ToPlace = 1;

    /// <param name="mayLeaveGame">Only the text of a letter opens pages, not its title, and none that another player wrote.</param>
    public static void Follow(string target, int id, bool mayLeaveGame)
    {
        if (target == "" || CH<CR8Config>.I(KindsRow) is not { } kinds) return;

        string? code = kinds.Quintuple.Find(entry => entry.Id == id)?.Typ;
        if (int.TryParse(code, out int kind) && kind == ToPlace)
            GoTo(target);
        else if (mayLeaveGame)
            App.OpenAddress(Fill(target));
    }

    // The device's id is no part of this: it signs an anonymous player in, and anybody may write a letter.
    static string Fill(string address) => address
        .Replace("{user_id}", $"{LPlayer.I.PlayerID}")
        .Replace("{user_name}", Uri.EscapeDataString(LPlayer.I.PlayerName))
        .Replace("{device}", Uri.EscapeDataString(Plorn.Foundation.GetDeviceModel()))
        .Replace("{city_lv}", $"{LPlayer.I.GetMainCityLevel()}");

    static void GoTo(string place)
    {
        int[] coordinates = [.. place.Split(',').Select(NumberIn)];
        if (coordinates is not [var x, var y] || x <= 0 || y <= 0) return;

        MainTabs.GoToPlace(x, y, leaving: PopupManager.I.ClearAllDeepUI);
    }

    /// <summary>A coordinate may have its letter before it, as in "X:120". 0 if it is no number.</summary>
    static int NumberIn(string part) => int.TryParse(part.Split(':')[^1], out int number) ? number : 0;
}
