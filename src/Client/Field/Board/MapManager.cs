namespace Game.Map;

/// <summary>The scene of the field. It is loaded for a visit and gone after it; until then everything asked of it does nothing.</summary>
public sealed class MapManager : SessionIns<MapManager>
{
    const string Template = "Scenes/Field.template";

    SceneObject? scene;
    int bgmId;

    /// <summary>Null outside of a visit.</summary>
    public MapInfo? MapInfo_ { get; private set; }

    /// <summary>The player's hand on the field; null outside of a visit.</summary>
    public MapOperation? Operation { get; private set; }

    /// <summary>How the field's figures are turned to face the camera.</summary>
    public Vector3 ViewRotation => MapInfo_.Alive?.view.Euler ?? default;

    public void LoadField()
    {
        if (scene != null) return;

        scene = Content.Load<SceneObject>(Template)!.Clone(Scenes.FindTagged("MapObjs"));
        MapInfo_ = scene.Get<MapInfo>();

        // Whoever has asked for the lands outside of a visit was told that there are none.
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

    /// <summary>Windows and guides that cover the field say so, and say when they are gone.</summary>
    public void CanDragOnMap(bool canDrag) => Operation?.canDrag = canDrag;

    public Vector3 GetMapMonsterSpawnPos() => GameInstance.SpawnPointTran.Alive?.Position ?? default;

    public void PlayOpenMapDoorAnim() => GameInstance.Door.Alive?.PlayOpenDoorAnim();

    public void PlayCloseMapDoorAnim() => GameInstance.Door.Alive?.PlayCloseDoorAnim();

    public void PlayEggFrancture() => GameInstance.Home.Alive?.PlayEggFracture();

    public void ShowEggHp(int hp) => GameInstance.Home.Alive?.SetHomeHp(hp);

    public void ShowEgg(bool isCracked) => GameInstance.Home.Alive?.ShowEgg(isCracked);

    /// <summary>The tutorial counts as done once the server has named a stage that the player has reached.</summary>
    /// <param name="active">Starts the board's own tutorial.</param>
    public void MapOperationIsFirstInGame(bool active)
    {
        GuideMgr.I.IsGuideDone = UnLockGameData.I.MaxLevel > 0;
        if (active && UIMainPopup.I is { IsLoaded: true }) GuideMgr.I.InitGuideInfo();
    }

    /// <summary>Plays the music of the current stage in place of all other. If it is playing already, it goes on.</summary>
    public void PlayLevelBgm()
    {
        AudioManager.Instance.Alive?.StopOtherAudioChannel(AudioConst.AUDIO_CHANNEL_LERP_TIME, AudioChannelType.UI, AudioChannelType.CITY);
        Dizi.AudioMgr.Instance.Alive?.Stop(Dizi.GameAudioID.music_bg_main); // The opening story leaves it behind.

        int music = LevelGameData.I.IsBossGameLevel ? AudioConst.BOSS_LEVEL_AUDIO : AudioConst.SIMPLE_LEVEL_AUDIO;
        int playing = GameAudio.PlayAudioInQ5R8(music);
        if (playing != bgmId) GameAudio.StopAudio(bgmId);
        bgmId = playing;
    }

    protected override void OnSessionEnd() => UnloadField();
}
