using System.Text.RegularExpressions;
using Skeln.Map;

namespace UI;

// Map coordinates in messages
public static partial class UIChatHelper
{
    /// <summary>Whether coordinates in messages are turned into links.</summary>
    public static bool enablePos { get; set; } = true;

    /// <summary>Turns a pair of coordinates in a text, such as 512,733, into a link.</summary>
    public static string TryGetPosInput(string text)
    {
        if (!enablePos) return text;

        foreach (Match pair in Places().Matches(text))
        {
            int x = int.Parse(pair.Groups["x"].Value);
            int y = int.Parse(pair.Groups["y"].Value);
            if (x == 0 || y == 0) continue;
            if (!IsOnMap(x) || !IsOnMap(y)) return text;

            string before = text[..pair.Index];
            string after = text[(pair.Index + pair.Length)..];
            return $"{before}[-1#{pair.Value}]{after}";
        }

        return text;
    }

    /// <summary>The reverse of <see cref="TryGetPosInput"/>.</summary>
    public static string WithoutPosLink(string text) => PlaceLinks().Replace(text, "$1");

    /// <summary>Opens the map at the coordinates of a link, such as "120,45".</summary>
    public static void GoToPlace(string place)
    {
        if (place.Split(',') is not [var first, var second]) return;
        if (!int.TryParse(first, out int x) || !int.TryParse(second, out int y)) return;

        if (x > 0 && y > 0) JumpToPos(x, y);
    }

    /// <summary>Shows a position on the map instead of the chat.</summary>
    public static void JumpToPos(float posX, float posZ)
    {
        GameAudio.PlayAudio(AudioID.CameraZoomIn);
        MainTabs.GoToPosition(posX, posZ);
    }

    static bool IsOnMap(int coordinate) => coordinate >= MapMgr.MinSize && coordinate <= MapMgr.MaxSize;

    [GeneratedRegex("(?<x>[0-9]{1,4}),(?<y>[0-9]{1,4})")]
    private static partial Regex Places();

    [GeneratedRegex(@"\[-1#([0-9]+,[0-9]+)\]")]
    private static partial Regex PlaceLinks();
}
