namespace UI;

/// <summary>The parts of the main screen that other windows use.</summary>
public interface IMainScreen
{
    string CurrentTabKey { get; }

    /// <summary>Height of the menu, which stays in place whatever opens beside the page of a tab.</summary>
    float MenuHeight { get; }

    /// <summary>Called when nothing covers the menu any more.</summary>
    void ShowMenu();
}
