using static Public.UIHelper;

namespace UI;

/// <summary>Display keys for the backgrounds of gifts and events by quality, and the colour of the calendar's text.</summary>
public static class UIQualityTools
{
    public static int GetGiftBgQualityBg(int quality) => Pick(quality, other: 165000007, 165000004, 165000005, 165000006);
    public static int GetCommonGiftButtomQualityBg(int quality) => Pick(quality, other: 166000004, 166000001, 166000002, 166000003);
    public static int GetQualityCard(int quality) => Pick(quality, other: 164000034, 164000031, 164000032, 164000033);
    public static int GetAdEventQuality(int quality) => Pick(quality, other: 16800004, 16800000, 16800001, 16800002, 16800003);
    public static int GetAdEventQuality1(int quality) => Pick(quality, other: 16900004, 16900000, 16900001, 16900002, 16900003);
    public static int GetAdEventQuality2(int quality) => Pick(quality, other: 17000000, 17000000, 17000001, 17000002, 17000003);
    public static int GetCalendarActColor(int quality) => Pick(quality, other: 280005, 280002, 280001, 280004, 280003);
    public static Color GetCalendarActTextColor(int quality) =>
        Color.Parse(Pick(quality, other: "782426", "24782C", "243E78", "4C2478", "784F24"));
}
