namespace UI;

/// <summary>The main screen, as far as the other windows have to do with it.</summary>
public interface IMainScreen
{
    string CurrentTabKey { get; }

    /// <summary>How far the menu stands out of the middle, with the column that it belongs to.</summary>
    float MenuShift { set; }

    /// <summary>Nothing covers the menu any more.</summary>
    void ShowMenu();
}
