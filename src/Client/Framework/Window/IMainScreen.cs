namespace UI;

/// <summary>The members of the main screen that the window framework uses.</summary>
public interface IMainScreen
{
    string CurrentTabKey { get; }

    /// <summary>Height of the menu, which stays in place when a window opens beside the page of a tab.</summary>
    float MenuHeight { get; }

    void ShowMenu();
}
