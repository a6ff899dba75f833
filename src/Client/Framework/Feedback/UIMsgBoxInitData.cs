namespace UI;

/// <summary>A question to the player, or something that he must know: its words, its buttons and what they do.</summary>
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

    /// <summary>Runs whenever one of the buttons closes the box.</summary>
    public MsgCloseBtnParam? Closedata;

    /// <summary>The button that has asked. It waits until the server has answered what the player agrees to.</summary>
    public SceneObject? Asker;
}

/// <summary>How many buttons a box has, besides the one that closes it, which one_nc and two_nc lack.</summary>
public enum EMsgBoxType { zero, one, two, zero_nc = 10, one_nc, two_nc }

/// <summary>The colour of one button, or of the first and the second.</summary>
public enum ButtonColorGroup { Red, Blue, Green, Golden, RedGreen, RedGold, RedBlue, GreenGold, GreenBlue, BlueGlod, BlueBlue, Default }

/// <summary>
/// The questions that the player may ask not to be asked again. Whoever is sure about one of them still wants to hear the others.
/// </summary>
public enum OpenSecondEnum
{
    /// <summary>Whether to spend diamonds, wherever nothing else is said.</summary>
    Gold,
    PrivateChatDel, BuyHeroBag, MainResource, MainResourceFastUse,

    /// <summary>Whether to go to the shop for diamonds that are missing.</summary>
    DiamondShop,
    RallyKick, RallyQuit, RallyDisband,

    /// <summary>Whether to fill the lucky wheel again: it costs as much as many spins, and only the question says so.</summary>
    WheelFilling,
}

/// <summary>What is called when a box closes.</summary>
public class MsgCloseBtnParam
{
    public Action<object?>? func;

    /// <summary>Handed to <see cref="func"/>.</summary>
    public object? param;
}

/// <summary>One button of a box, and what it does.</summary>
public sealed class MsgBoxBtnParam : MsgCloseBtnParam
{
    /// <summary>The label, localized.</summary>
    public string str;

    public bool isClickAutoClose = true;

    /// <summary>
    /// Enter presses it. Only for the button that leads on, and only where that spends nothing and takes nothing away; a lone button that
    /// just closes the box needn't say so.
    /// </summary>
    public bool TakesEnter { get; init; }

    public MsgBoxBtnParam(string label = "", Action? onClick = null)
    {
        str = label;
        if (onClick != null) func = _ => onClick();
    }
}
