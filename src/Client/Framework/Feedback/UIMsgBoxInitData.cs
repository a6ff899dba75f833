namespace UI;

/// <summary>Content of a message box: its texts, its buttons and their callbacks.</summary>
public sealed class UIMsgBoxInitData : PopupData
{
    public EMsgBoxType Typ;
    public ButtonColorGroup colorGroup = ButtonColorGroup.Default;

    /// <summary>Localized.</summary>
    public string Title = "", Content = "";

    /// <summary>Shows "Don't ask again"; the second button stores the answer under <see cref="openSecondEnum"/>.</summary>
    public bool IsOpenSecondBtn;
    public OpenSecondEnum openSecondEnum;

    public MsgBoxBtnParam? Btn1data, Btn2data;

    /// <summary>Called when the player closes the box, by a button or by going back.</summary>
    public MsgCloseBtnParam? Closedata;

    /// <summary>The button whose click opened the box. Once the player agrees, it is blocked until the server has answered.</summary>
    public SceneObject? SourceButton;
}

/// <summary>Number of buttons, not counting the close button. one_nc and two_nc have no close button.</summary>
public enum EMsgBoxType { zero, one, two, zero_nc = 10, one_nc, two_nc }

/// <summary>The colour of one button, or of the first and the second.</summary>
public enum ButtonColorGroup { Red, Blue, Green, Golden, RedGreen, RedGold, RedBlue, GreenGold, GreenBlue, BlueGlod, BlueBlue, Default }

/// <summary>Questions with a "Don't ask again" toggle. The choice is stored separately for each of them.</summary>
public enum OpenSecondEnum
{
    /// <summary>Whether to spend diamonds. Used wherever nothing else is specified.</summary>
    Gold,
    PrivateChatDel, BuyHeroBag, MainResource, MainResourceFastUse,

    /// <summary>Whether to go to the shop because the player lacks diamonds.</summary>
    DiamondShop,
    RallyKick, RallyQuit, RallyDisband,

    /// <summary>Whether to refill the lucky wheel for diamonds.</summary>
    WheelFilling,
}

/// <summary>A callback with its argument.</summary>
public class MsgCloseBtnParam
{
    public Action<object?>? func;

    /// <summary>Handed to <see cref="func"/>.</summary>
    public object? param;
}

/// <summary>A button of a box, with its callback.</summary>
public sealed class MsgBoxBtnParam : MsgCloseBtnParam
{
    /// <summary>The label, localized.</summary>
    public string str;

    public bool isClickAutoClose = true;

    /// <summary>
    /// Whether Enter presses the button. Only set this on a button that continues without spending or removing anything. A single button
    /// that just closes the box doesn't need it.
    /// </summary>
    public bool AcceptsEnter { get; init; }

    public MsgBoxBtnParam(string label = "", Action? onClick = null)
    {
        str = label;
        if (onClick != null) func = _ => onClick();
    }
}
