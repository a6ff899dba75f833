/*
 * Gives names to numeric sound ids, followed by float settings for audio channels. The ids are
 * grouped loosely and are not in numeric order, so look through the whole list before adding one.
 * Some numbers also appear in AudioID under other names, and a change to one of them has to be
 * made in both classes.
 */
namespace Game.Config;

/// <summary>Sound ids. The last three are the time in which sounds fade out, in seconds, and two volumes, of which 1 is normal.</summary>
public static class AudioConst
{
    public const int SIMPLE_LEVEL_AUDIO = 23;
    public const int BOSS_LEVEL_AUDIO = 24;
    public const int SOUND_UI_WIN = 1;
    public const int SOUND_UI_LOST = 2;
    public const int SOUND_UI_UNLOCK = 3;
    public const int SOUND_SCENE_SUCCESS = 4;
    public const int SOUND_SCENE_SHELVE_1 = 5;
    public const int SOUND_SCENE_OPEN = 7;
    public const int SOUND_SCENE_MENTION = 8;
    public const int SOUND_SCENE_ERROR = 17;
    public const int SOUND_SCENE_DESTORY = 18;
    public const int SOUND_SCENE_CLOSE = 20;
    public const int SOUND_SCENE_BUYERROR = 21;
    public const int SOUND_SCENE_BUY = 22;
    /// <summary>
    /// The three ice sounds have consecutive ids in a much higher range than the other sounds here.
    /// </summary>
    public const int SOUND_ICE_FREEZE = 15030521;
    public const int SOUND_ICE_CRACK = 15030522;
    public const int SOUND_ICE_BREAK = 15030523;
    public const int SOUND_UI_SKILL_UPGRADE = 29;
    public const int SOUND_UI_CHEST_OPEN = 30;
    public const int SOUND_UI_CHEST_OPEN1 = 31;
    public const int SOUND_UI_RECEIVE_CARD = 32;
    public const int SOUND_UI_CARD_SHOW = 33;
    public const int SOUND_UI_BAR_UPGRADE1 = 34;
    public const int SOUND_UI_BAR_UPGRADE2 = 35;
    public const int BGSOUND_UI_COIN = 36;
    public const int BGSOUND_UI_ITEM = 37;
    public const int BGSOUND_UI_HERO = 38;
    public const int BGSOUND_UI_MENU_OPEN = 26;
    public const int BGSOUND_UI_MENU_CLOSE = 27;
    public const int LOADING_BG = 25;
    public const int CITY_BUILDING_BG = 39;
    public const int ITEM_FLY = 55;
    /// <summary>
    /// The same number as AudioID.UiGoldIn2; DIAMOND_FLY likewise matches AudioID.UiDiamondIn2.
    /// </summary>
    public const int COIN_FLY = 53;
    public const int DIAMOND_FLY = 54;
    public const float AUDIO_CHANNEL_LERP_TIME = 0.5f;
    /// <summary>
    /// A volume despite the name: 0.3 is 30 percent of normal.
    /// </summary>
    public const float AUDIO_CHANNEL_VOLUME_TIME = 0.3f;
    /// <summary>
    /// Also a volume, not a duration; 1 leaves the sound at its normal level.
    /// </summary>
    public const float AUDIO_CHANNEL_SRC_VOLUME_TIME = 1;
}
