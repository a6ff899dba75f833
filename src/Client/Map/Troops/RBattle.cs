using Game.Level;
using Skeln.Map;

namespace Render;

/// <summary>Shows fights on the map: attacks, damage, sounds, results and loot.</summary>
public sealed class RBattle : SessionIns<RBattle>
{
    const float VictoryVolume = .3f;
    const float SpoilsDelay = .8f;

    /// <summary>Single items are shown later, because they are large and would cover the list of rewards.</summary>
    const float ItemDelay = 2.6f;

    /// <summary>The highest level of detail at which results of fights are shown.</summary>
    const int MaxResultLod = 3;

    /// <summary>Sound of each fight, by the ids of both opponents.</summary>
    readonly Dictionary<long, int> fightAudioIDs = [];

    public void Init()
    {
        EventMgr.RegisterEvent(TEventType.BattleFrameNtf, BattleLogHandlers.Play, this);
        EventMgr.RegisterEvent(TEventType.EntityHpMp, (long id, long maxHp, long left) => Shown(id)?.UpdateFight(maxHp, left), this);
        EventMgr.RegisterEvent(TEventType.PlayerTroopRetreat, (long id) => (Shown(id) as EntityTroopBase)?.ShowRetreatEffect(), this);
        EventMgr.RegisterEvent(TEventType.EntityEnterBattle, OnEntityEnterBattle, this);
        EventMgr.RegisterEvent(TEventType.EntityExitBattle, OnEntityExitBattle, this);
        EventMgr.RegisterEvent(TEventType.BattleResult, OnBattleResult, this);
        EventMgr.RegisterEvent(TEventType.BattleResultAssets, OnBattleResultAssets, this);
    }

    static Entity? Shown(long id) => RMapEntityManager.I.GetEntity(id);

    /// <summary>Returns the sound of a fight; null if it is silent.</summary>
    static int? SoundOf(EntityInfo troop, EntityInfo target)
    {
        if (troop.RallyTroop?.ContainsPlayerSelfTroop == true) return AudioID.RallyAttack;

        bool isSilent = target.type == MapUnitPlayerTroop || target.RallyTroop?.defend?.typ == MapUnitRelay;
        return isSilent ? null : AudioID.FightOngoing;
    }

    void OnBattleResult(BattleResultNtf fight)
    {
        if (!WorldSwitchMgr.I.IsMapShown || MapMgr.CurrentLod > MaxResultLod) return;

        bool isAttacker = IsOwn(LMapEntityManager.I.GetEntityInfo(fight.atkID));
        if (!isAttacker && !IsOwn(LMapEntityManager.I.GetEntityInfo(fight.defID))) return;

        var (id, result) = isAttacker ? (fight.atkID, fight.atkResult) : (fight.defID, fight.defResult);
        if (Shown(id) is not { } entity) return;

        var troop = entity as EntityTroopBase;
        if (result == BattleResultWin && troop != null)
        {
            ShowVictory(troop, isAttacker ? fight.defID : fight.atkID, fight.dropItems);
        }
        else if (result == BattleResultDead)
        {
            troop?.ShowDefeatEffect();
            GameAudio.PlayAudio(AudioID.FightDefeat);
        }
    }

    static void ShowVictory(EntityTroopBase troop, long beaten, List<TypIDVal> spoils)
    {
        troop.ShowVictoryEffect(spoils);
        GameAudio.PlayAudio(AudioID.FightVictory, VictoryVolume);
        SelfDrop(troop, spoils);
        (Shown(beaten) as EntityTroopBase)?.ShowDeathEffect();
    }

    /// <summary>Includes rallies that contain one of the player's troops.</summary>
    static bool IsOwn(EntityInfo? troop) => troop is { IsPlayerSelfOwned: true } or { RallyTroop.ContainsPlayerSelfTroop: true };

    static void OnBattleResultAssets(BattleResultAssetsNtf spoils)
    {
        if (Shown(spoils.id) is EntityTroopBase troop) SelfDrop(troop, spoils.dropItems);
    }

    /// <summary>Shows the loot of the player's troop flying to the main screen. One of the items is shown separately.</summary>
    static void SelfDrop(EntityTroopBase troop, List<TypIDVal> items)
    {
        if (items.Count == 0 || !IsOwn(troop.EntityInfo)) return;

        var place = troop.Position;
        var item = items.Find(IsShownSeparately);
        NTimer.CountDown(SpoilsDelay, () =>
        {
            if (UIMainPopup.I?.canvas.Alive is not { } canvas || MapMgr.MapCamera.Alive is not { } camera)
                return;

            var point = UIHelper.WorldToUIPoint(canvas, place, camera);
            GameLevelDrop.OnSkillDrop([.. items.Where(spoil => spoil != item)], canvas.RectTransform.ToWorld(new(point, 0)));
        });

        if (item != null)
            NTimer.CountDown(ItemDelay, () => GameLevelDrop.OnSkillDrop(item.ID, place));
    }

    /// <summary>Treasures aren't shown separately, since they have their own button to fly to.</summary>
    static bool IsShownSeparately(TypIDVal spoil) =>
        spoil.typ == AssetType.Item && CH<CItem>.I(spoil.ID) is { Class: not UIHelper.ItemClassDispFolderType.CommonTreasure };

    void OnEntityEnterBattle(long id, long targetId)
    {
        if (LMapEntityManager.I.GetEntityInfo(id) is not { } troop) return;
        if (LMapEntityManager.I.GetEntityInfo(targetId) is not { } target) return;

        if (Shown(id) is { } fighter)
        {
            fighter.OnEnterBattle();
            if (SoundOf(troop, target) is { } sound) StartSound(sound, fighter, targetId);
        }

        Shown(targetId)?.OnEnterBattle();
    }

    /// <summary>Plays the sound of a fight until it ends. Registers it for both opponents, so that it only plays once.</summary>
    void StartSound(int sound, Entity fighter, long targetId)
    {
        if (fightAudioIDs.ContainsKey(fighter.Id)) return;

        int playing = fighter.PlayAudio(sound);
        if (playing == AudioManager.NotPlayed) return;

        fightAudioIDs[fighter.Id] = playing;
        fightAudioIDs[targetId] = playing;
    }

    void OnEntityExitBattle(long id, long targetId)
    {
        EndFight(id);
        EndFight(targetId);
    }

    void EndFight(long id)
    {
        Shown(id)?.OnExitBattle();
        if (fightAudioIDs.Remove(id, out int playing)) GameAudio.StopAudio(playing);
    }
}
