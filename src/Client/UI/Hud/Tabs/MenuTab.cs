namespace UI;

/// <summary>A tab of the bottom menu: its button, what opens with it, and what a click on it does while it is the current one.</summary>
public abstract class MenuTab(SceneObject? root) : HudPart(root)
{
    [PopupField("Defualt/icon")] public SceneObject Icon;
    [PopupField("")] Animation motion;
    [PopupField("Defualt/lock", mandatory: false)] Animation? padlock;

    /// <summary>One of <see cref="MainMenuConst"/>.</summary>
    public string Key => rootObj.Name;

    /// <summary>How loud all but the interface is on this tab: 1 is as usual.</summary>
    public virtual float OtherSounds => AudioConst.AUDIO_CHANNEL_SRC_VOLUME_TIME;

    /// <summary>The row of the unlock table that opens the tab.</summary>
    protected abstract string UnlockKey { get; }

    protected bool IsUnlocked => IsTutorialDone && IsOpen(UnlockKey);

    public static void PlayClickSound() => GameAudio.PlayAudioInQ5R8(AudioID.UIGeneric);

    /// <summary>False when the tab is closed to the player.</summary>
    public abstract bool Open(bool isClick, UIData? data);

    public abstract void OnClickedAgain(UIData? data);

    public void PlayArrive() => motion.PlayArrive();

    public void PlayLeave() => motion.PlayLeave();

    public void PlayClick()
    {
        motion.PlayClick();
        PlayClickSound();
    }

    public void RattleLock() => padlock.Alive?.Play();

    /// <summary>Shows the button once any tab but the battle is open, and its lock until this one is.</summary>
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.PlayerUnlockMaxHeroLevelChange)]
    public override void Refresh()
    {
        rootObj.Active = MenuOepnUtils.MercenaryOpenState;
        Icon.Active = IsUnlocked && !IsBeingAnnounced(UnlockKey);
        padlock.Alive?.SceneObject.Active = !Icon.Active;
    }

    /// <summary>Called when the news of the tab has come to its button: the icon, which is returned, takes the place of the lock.</summary>
    public SceneObject ShowUnlocked()
    {
        padlock.Alive?.SceneObject.Active = false;
        Icon.Active = true;
        return Icon;
    }

    /// <summary>Called when the player is here or a hand leads him here: no panel needs to tell of the tab any more.</summary>
    public void ShowFound()
    {
        if (UnLockGameData.I.ForgetNews(UnlockKey)) ShowUnlocked();
    }

    /// <summary>Plays the tab's own music. That of the battle is silent until the player is back on its tab.</summary>
    protected void PlayMusic(AudioChannelType channel, int music)
    {
        Hud.TrainTab.IsSilenced = true;
        AudioManager.Instance.Alive?.StopOtherAudioChannel(AudioConst.AUDIO_CHANNEL_LERP_TIME, AudioChannelType.UI, channel);
        GameAudio.PlayAudioInQ5R8(music);
    }

    [PopupEvent(TEventType.OpenWorldAndTech)]
    void OnOpenWorldAndTech() => rootObj.Active = true;
}
