namespace Game.Map;

/// <summary>The scene of the merge field. It is only loaded while the player visits it.</summary>
public sealed class MapManager : SessionIns<MapManager>
{
    const string Template = "Scenes/Field.template";

    SceneObject? scene;
    int bgmId;

    /// <summary>Null outside of a visit.</summary>
    public MapInfo? MapInfo_ { get; private set; }

    /// <summary>Handles the player's touches; null while the field isn't loaded.</summary>
    public MapOperation? Operation { get; private set; }

    /// <summary>Rotation that makes sprites in the field face the camera.</summary>
    public Vector3 ViewRotation => MapInfo_.Alive?.view.Euler ?? default;

    public void LoadField()
    {
        if (scene != null) return;

        scene = Content.Load<SceneObject>(Template)!.Clone(Scenes.FindTagged("MapObjs"));
        MapInfo_ = scene.Get<MapInfo>();

        // The plots may have been requested before the field was loaded, which created empty lists.
        MapGameData.I.Dispose();
        Operation = new();
        ShowEggHp(HomeGameData.I.HomeHp);
    }

    public void UnloadField()
    {
        Operation?.Dispose();
        Operation = null;
        MapInfo_ = null;
        MapGameData.I.Dispose();
        scene.Alive?.Destroy();
        scene = null;
    }

    /// <summary>Sets whether the field responds to touches. Does nothing outside of a visit.</summary>
    public void CanDragOnMap(bool canDrag) => Operation?.canDrag = canDrag;

    public Vector3 GetMapMonsterSpawnPos() => GameInstance.SpawnPointTran.Alive?.Position ?? default;

    public void PlayOpenMapDoorAnim() => GameInstance.Door.Alive?.PlayOpenDoorAnim();

    public void PlayCloseMapDoorAnim() => GameInstance.Door.Alive?.PlayCloseDoorAnim();

    public void PlayEggFrancture() => GameInstance.Home.Alive?.PlayEggFracture();

    public void ShowEggHp(int hp) => GameInstance.Home.Alive?.SetHomeHp(hp);

    public void ShowEgg(bool isCracked) => GameInstance.Home.Alive?.ShowEgg(isCracked);

    /// <summary>Marks the first-time tutorial as done if the player has reached any stage, according to the server.</summary>
    /// <param name="active">Whether to start that tutorial anyway. This needs the main screen.</param>
    public void MapOperationIsFirstInGame(bool active)
    {
        GuideMgr.I.IsGuideDone = UnLockGameData.I.MaxLevel > 0;
        if (active && UIMainPopup.I is { IsLoaded: true }) GuideMgr.I.InitGuideInfo();
    }

    /// <summary>Replaces other music with that of the current level. Doesn't restart it if it is already playing.</summary>
    public void PlayLevelBgm()
    {
        AudioManager.Instance.Alive?.StopOtherAudioChannel(AudioConst.AUDIO_CHANNEL_LERP_TIME, AudioChannelType.UI, AudioChannelType.CITY);
        Dizi.AudioMgr.Instance.Alive?.Stop(Dizi.GameAudioID.music_bg_main); // May still be playing after the opening story.

        int music = LevelGameData.I.IsBossGameLevel ? AudioConst.BOSS_LEVEL_AUDIO : AudioConst.SIMPLE_LEVEL_AUDIO;
        int playing = GameAudio.PlayAudioInQ5R8(music);
        if (playing != bgmId) GameAudio.StopAudio(bgmId);
        bgmId = playing;
    }

    protected override void OnSessionEnd() => UnloadField();
}
