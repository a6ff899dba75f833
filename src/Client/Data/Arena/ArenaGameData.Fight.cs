using Dizi;
using Field = Dizi.GameInstance;

namespace Game.Data;

// Arena fights use the board of the stages. The opponent's army takes the place of the stage's.
public sealed partial class ArenaGameData
{
    public PlayerImageArmy? imageArmy;

    /// <summary>Builds the army of <see cref="ChallengerBattleInfo"/>.</summary>
    public void InitImageArmy()
    {
        imageArmy?.Dispose();
        imageArmy = new PlayerImageArmy();
        imageArmy.InitPlayerArmy(ChallengerBattleInfo);
    }

    /// <summary>Makes the army on the player's own board the opponent.</summary>
    public void ChallengeSelf()
    {
        var player = LPlayer.I;
        ChallengerBattleInfo = new(new ArenaChallenger
        {
            rid = player.PlayerID,
            head = new() { name = player.PlayerName, avatarCfgID = player.AvatarCfgID, frame = player.FrameId },
            nationalFlag = player.NationalFlag,
            pos = [.. Dizi.Game.Data.FormationGameData.I.GetFormation().Select(cell => cell.id)],
            heros = PlayerImageArmy.BuildTestImageData(),
            cityLevel = player.GetMainCityLevel(),
        }, index: 0);
    }

    protected override void OnSessionEnd() => imageArmy?.Dispose();

    public void ActiveArenaActor()
    {
        Game.Level.FieldVisit.I.Leave();
        Field.SelfSpriteRootTran.SceneObject.Active = true;
        Field.ImageSpriteRootTran.SceneObject.Active = true;
        Field.EnemySpriteRootTran.SceneObject.Active = false;
        Field.MainCamera.Alive?.Enabled = true;
    }

    public void HideArenaActor()
    {
        Field.ImageSpriteRootTran.SceneObject.Active = false;
        Field.MainCamera.Alive?.Enabled = false;
    }

    /// <summary>Removes the opponent's army, and hides the arena's field.</summary>
    public void OnQuitArenaFormation()
    {
        imageArmy?.Dispose();
        imageArmy = null;
        HideArenaActor();
    }

    /// <summary>Called when the player leaves the field after a fight.</summary>
    public void OnQuitArenaBattle()
    {
        Dizi.Game.Sprite.Fight.BuffManager.I.Reset();
        Dizi.Game.Sprite.Fight.SceneBattleManager.I.OnQuitSceneBattle();
        GameLevelMgr.I.playerArmy.ArmyRecovery();
        OnQuitArenaFormation();
        AudioMgr.Instance.Stop(GameAudioID.music_bg_stage);
        GameAudio.PlayAudio(Config.AudioConst.CITY_BUILDING_BG);
    }
}
