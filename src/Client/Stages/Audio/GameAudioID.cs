namespace Dizi;

/// <summary>Row ids of <see cref="CAudioDizi"/>.</summary>
public static class GameAudioID
{
    public const int ui_panel_common_open = 1;
    public const int ui_stage_success = 2;
    public const int ui_stage_fail = 3;
    public const int ui_button_click = 4;
    public const int ui_toggle = 5;
    public const int ui_button_receive = 6;
    public const int ui_button_consume = 7;
    public const int ui_button_battle = 8;
    public const int ui_gear_complete = 9;
    public const int ui_task_complete = 10;
    public const int ui_toast_message = 11;
    public const int ui_toast_error = 12;
    public const int music_bg_main = 13;
    public const int music_bg_stage = 14;
    public const int music_bg_loading = 15;
    public const int compound_succeend = 16;
    public const int battle_blaze = 103;
    public const int battle_fall = 109;

    public static bool IsBgMusic(int id) => id is music_bg_main or music_bg_stage or music_bg_loading;
}
