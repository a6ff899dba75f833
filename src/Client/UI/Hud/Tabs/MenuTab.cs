namespace UI;

/// <summary>A tab of the bottom menu: its button, what it opens, and what a click does if the tab is already the current one.</summary>
public abstract class MenuTab(SceneObject? root) : HudPart(root)
{
    [PopupField("Defualt/icon")] public SceneObject Icon;
    [PopupField("")] Animation motion;
    [PopupField("Defualt/lock", mandatory: false)] Animation? padlock;

    /// <summary>One of <see cref="MainMenuConst"/>.</summary>
    public string Key => rootObj.Name;

    /// <summary>Volume of everything except the UI on this tab; 1 is normal.</summary>
    public virtual float SceneVolume => AudioConst.AUDIO_CHANNEL_SRC_VOLUME_TIME;

    /// <summary>Key of this tab's row in the unlock table; "" if the tab is never locked.</summary>
    protected abstract string UnlockKey { get; }

    protected bool IsUnlocked => IsTutorialDone && IsOpen(UnlockKey);

    public static void PlayClickSound() => GameAudio.PlayAudioInQ5R8(AudioID.UIGeneric);

    /// <summary>Opens the tab. Returns false if it is still locked or can't be opened now.</summary>
    public abstract bool Open(bool isClick, UIData? data);

    public abstract void OnClickedAgain(UIData? data);

    public void PlaySelect() => motion.PlaySelect();

    public void PlayDeselect() => motion.PlayDeselect();

    public void PlayClick()
    {
        motion.PlayClick();
        PlayClickSound();
    }

    public void ShakeLock() => padlock.Alive?.Play();

    /// <summary>Shows the button once the heroes' tab is unlocked, with a lock on it until this tab has been announced.</summary>
    [PopupEvent(TEventType.GameLevelChange)]
    [PopupEvent(TEventType.EraLevelUpAck)]
    [PopupEvent(TEventType.PlayerUnlockMaxHeroLevelChange)]
    public override void Refresh()
    {
        rootObj.Active = MenuOepnUtils.MercenaryOpenState;
        Icon.Active = IsUnlocked && !IsAnnouncementPending(UnlockKey);
        padlock.Alive?.SceneObject.Active = !Icon.Active;
    }

    /// <summary>Replaces the lock on the button with the tab's icon, and returns the icon.</summary>
    public SceneObject ShowUnlocked()
    {
        padlock.Alive?.SceneObject.Active = false;
        Icon.Active = true;
        return Icon;
    }

    /// <summary>
    /// Called when the player is on the tab or a hand guides them to it, so that it doesn't need to be announced any more.
    /// </summary>
    public void MarkAsSeen()
    {
        if (UnLockGameData.I.DismissNews(UnlockKey)) ShowUnlocked();
    }

    /// <summary>Plays the tab's own music instead of the battle's.</summary>
    protected void PlayMusic(AudioChannelType channel, int music)
    {
        Hud.TrainTab.IsMusicReplaced = true;
        AudioManager.Instance.Alive?.StopOtherAudioChannel(AudioConst.AUDIO_CHANNEL_LERP_TIME, AudioChannelType.UI, channel);
        GameAudio.PlayAudioInQ5R8(music);
    }

    [PopupEvent(TEventType.OpenWorldAndTech)]
    void OnOpenWorldAndTech() => rootObj.Active = true;
}
