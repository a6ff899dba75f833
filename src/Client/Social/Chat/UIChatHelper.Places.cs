using System.Text.RegularExpressions;
using Skeln.Map;

namespace UI;

// The places on the map that people name in their lines.
public static partial class UIChatHelper
{
    /// <summary>Whether places in what people write are links.</summary>
    public static bool enablePos { get; set; } = true;

    /// <summary>Makes a link of the first place in a text, such as 512,733.</summary>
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

    /// <summary>The reverse of <see cref="TryGetPosInput"/>: whoever pastes the words elsewhere has the place made a link anew.</summary>
    public static string WithoutPosLink(string text) => PlaceLinks().Replace(text, "$1");

    /// <summary>Goes to the place on the map that a link names, as "120,45".</summary>
    public static void GoToPlace(string place)
    {
        if (place.Split(',') is not [var first, var second]) return;
        if (!int.TryParse(first, out int x) || !int.TryParse(second, out int y)) return;

        if (x > 0 && y > 0) JumpToPos(x, y);
    }

    /// <summary>Shows a place on the map, which takes the place of the chat.</summary>
    public static void JumpToPos(float posX, float posZ)
    {
        GameAudio.PlayAudio(AudioID.CameraZoomIn);
        MainTabs.GoToPlace(posX, posZ);
    }

    static bool IsOnMap(int coordinate) => coordinate >= MapMgr.MinSize && coordinate <= MapMgr.MaxSize;

    [GeneratedRegex("(?<x>[0-9]{1,4}),(?<y>[0-9]{1,4})")]
    private static partial Regex Places();

    [GeneratedRegex(@"\[-1#([0-9]+,[0-9]+)\]")]
    private static partial Regex PlaceLinks();
}
