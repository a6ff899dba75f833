namespace Dizi;

/// <summary>The rows of <see cref="CAudioDizi"/> that code asks for.</summary>
public static class GameAudioID
{
    public const int ui_panel_common_open = 1, ui_stage_success = 2, ui_stage_fail = 3, ui_button_click = 4, ui_toggle = 5;
    public const int ui_button_receive = 6, ui_button_consume = 7, ui_button_battle = 8, ui_gear_complete = 9, ui_task_complete = 10;
    public const int ui_toast_message = 11, ui_toast_error = 12, compound_succeend = 16, battle_blaze = 103, battle_fall = 109;
    public const int music_bg_main = 13, music_bg_stage = 14, music_bg_loading = 15;

    public static bool IsBgMusic(int id) => id is music_bg_main or music_bg_stage or music_bg_loading;
}
