namespace UI;

/// <summary>The main screen, as far as the other windows have to do with it.</summary>
public interface IMainScreen
{
    string CurrentTabKey { get; }

    /// <summary>How much of the screen the menu takes, which stays in its place whatever opens beside a tab's page.</summary>
    float MenuHeight { get; }

    /// <summary>Called when nothing covers the menu any more.</summary>
    void ShowMenu();
}
