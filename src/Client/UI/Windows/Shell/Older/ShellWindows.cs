namespace Dizi.UI;

/// <summary>Opens windows from the stages' own home screen and settings.</summary>
static class ShellWindows
{
    /// <summary>Opens a window and plays the corresponding sound.</summary>
    public static void Open<T>(UIData? data = null) where T : UIBase, new()
    {
        AudioMgr.Instance.PlaySound(GameAudioID.ui_panel_common_open);
        WndMgr.Show<T>(data);
    }
}
