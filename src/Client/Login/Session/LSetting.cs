using System.Text.Json;
using static Logic.LSetting.NotifiSettingType;

namespace Logic;

/// <summary>
/// The player's settings, stored as numbers: 1 or 0 for a switch, anything from 0 to 1 for a volume, and a tier for the graphics. They are
/// loaded at the start of a session, and only saved by <see cref="SaveNowSetting"/>.
/// </summary>
public sealed partial class LSetting : SessionIns<LSetting>
{
    public enum NotifiSettingType
    {
        All, UpgradeandTraining, ResFull, TroopReturn, BeingAttacked, Rally, TrainProgress, Event, PersonalMail, AllianceMail, HordeMaill,
        LikeFollow, GraphicsQuality, SFXVolume, MusicVolume, UserInterFaceDisplay, Shake, ChatMsg, GatherDone, OfflineCoin, StaminaRecover,
        Overview,
    }

    public enum SetStep { SetStep1, SetStep2, SetStep3 }

    public sealed record NotifiItem(NotifiSettingType m_type, string m_title, string m_description);

    /// <param name="untold">See <see cref="messagePushSwitchFlag"/>.</param>
    sealed record SaveSetting(Dictionary<NotifiSettingType, float>? setting, int untold = 0);

    Dictionary<NotifiSettingType, float> settingValues = [];
    bool isInit;

    string SavePath => GetSettingSavePath("Setting");

    public LSetting Init()
    {
        if (isInit) return this;

        settingValues = Enum.GetValues<NotifiSettingType>().ToDictionary(type => type, DefaultOf);
        var saved = Load();
        foreach (var (type, value) in saved?.setting ?? []) settingValues[type] = value;
        messagePushSwitchFlag = saved?.untold ?? 0;
        isInit = true;
        InitPushSwitches();
        return this;
    }

    /// <summary>
    /// Does nothing, since no setting has to be applied after loading: the audio stores its own volumes, and <see cref="GameQuality"/> its
    /// own tier.
    /// </summary>
    public void SetByStep(SetStep step) { }

    public float GetSettingValue(NotifiSettingType type) => settingValues.GetValueOrDefault(type);

    /// <summary>Stores the value, fires <see cref="TEventType.SettingValueChange"/> and applies it.</summary>
    public void SetSetting(NotifiSettingType type, float value)
    {
        if (!isInit) return;

        settingValues[type] = value;
        EventMgr.FireEvent(TEventType.SettingValueChange, type, value);
        SingleSettingHandler(type, value);
    }

    public void SaveNowSetting()
    {
        if (!isInit) return;

        try
        {
            SafeFile.Write(SavePath, JsonSerializer.Serialize(new SaveSetting(settingValues, messagePushSwitchFlag)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            D.Error(" Setting Disk full {0}", e.Message);
        }
    }

    public List<NotifiItem> GetNotifiItems() => [new(All, "Notification", "Turn off all notifications in the game")];

    public string GetSettingSavePath(string mark) =>
        Path.Combine(Folders.Data, "setting", $"{mark.ToLowerInvariant()}_{LPlayer.I.PlayerID}");

    static float DefaultOf(NotifiSettingType type) => type switch
    {
        GraphicsQuality => 3,
        Shake or ChatMsg or Overview => 0,
        _ => 1,
    };

    static void SingleSettingHandler(NotifiSettingType type, float value)
    {
        if (type == GraphicsQuality)
            GameQuality.SetQuality((int)value);
        else if (type is MusicVolume or SFXVolume)
            SetVolume(isSound: type == SFXVolume, value);
    }

    /// <summary>Sets the volume of the sounds or of the music, in the stages too.</summary>
    static void SetVolume(bool isSound, float value)
    {
        AudioManager.Instance.Alive?.OnValidate(isSound, value);
        if (Dizi.AudioMgr.Instance.Alive is not { } stageAudio) return;

        if (isSound)
            stageAudio.IsPlaySound = value > 0;
        else
            stageAudio.IsPlayMusic = value > 0;
        stageAudio.UpdateVolumes();
    }

    SaveSetting? Load()
    {
        try
        {
            return File.Exists(SavePath) ? JsonSerializer.Deserialize<SaveSetting>(File.ReadAllText(SavePath)) : null;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            D.Warning("The settings can't be read, so the defaults are used: {0}", e.Message);
            return null;
        }
    }
}
