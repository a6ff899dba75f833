namespace Public;

public static partial class UIHelper
{
    [Later("Widgets")]
    public static void ShowReward(
        List<TypIDVal>? rewards, int typeIndex, Action? hideCallBack, DrawCardBtnData? againData, Action? openCallBack, bool needSort) { }
}
