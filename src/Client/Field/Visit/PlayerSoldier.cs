using Game.Sprite;
using static Game.Sprite.SpriteConfig;
using EffectManager = Game.Effect.EffectManager;

namespace Game.Level;

/// <summary>The player's soldiers in the merge field.</summary>
public sealed class PlayerSoldier
{
    const int Kinds = 4;

    readonly Dictionary<int, TSoldier> soldierDic = [];
    readonly FieldHints hints = new();

    /// <summary>A kind that the next draw avoids if it can, because the player has just sold one; 0 for none.</summary>
    public int RemoveSolider { get; set; }

    public CR8Opensheet? Opensheet { get; private set; }

    public IReadOnlyCollection<TSoldier> All => soldierDic.Values;

    static CurrencyGameData Purse => CurrencyGameData.I;

    static MapComposeInfo Lands => MapGameData.I.MapComposeInfo;

    public void UpdateLevelInfo(int level) => Opensheet = CH<CR8Opensheet>.I(level);

    /// <inheritdoc cref="SkillGameData.MaxTrainingLevel"/>
    public int GetSoldierLevel() => SkillGameData.I.MaxTrainingLevel;

    /// <summary>Buys a soldier and puts it on the first free plot. Without enough gold or a free plot, shows the player a hint.</summary>
    public void CreateSoldier()
    {
        if (Opensheet is not { } price) return;

        if (Purse.TotalGold < price.TrainMoney)
        {
            OfferGold(price.TrainMoney - Purse.TotalGold);
            GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_BUYERROR);
        }
        else if (Lands.GetMapLandInfo() is { } land)
        {
            Buy(land, price);
        }
        else
        {
            hints.ShowMergeHint();
            GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_ERROR);
            Lands.PlayErrorEffect();
        }
    }

    /// <summary>Creates a soldier on that plot. Returns null if the barracks have no data for its kind.</summary>
    public TSoldier? PlaceSoldier(CR8Soldier row, MapLandInfo land)
    {
        if (LEvolution.I.GetEvolutionData(row.SoldierType).ConfigData is not { } evolution)
        {
            D.Error(" Can Not Find Soldier Evolution Data ");
            return null;
        }

        var data = new SpriteData(SPRITE_TYPE_TOWER_SOLIDER, row.Id, row.SoldierType)
        {
            ModelId = evolution.SoldierKey,
            SkillIdArr = LSkill.I.GetAllUnLockSkillByType(row.SoldierType),
        };
        SpritePropUtils.UpdateSoldierData(data, row, land, row.SoldierLevel);

        var soldier = SpriteManager.I.CreateSprite<TSoldier>(data);
        soldier.Reset(land.GetLandPos());
        soldierDic[data.Id] = soldier;
        return soldier;
    }

    public TSoldier? GetSoldierDataByID(int id) => soldierDic.GetValueOrDefault(id);

    /// <summary>Removes a soldier who has been sold. From now on, the player gets no more hints about selling.</summary>
    public void Sell(TSoldier soldier, MapLandInfo shop)
    {
        GuideConfig.TryMarkSeen(GuideConfig.LOCAL_SAVE_KEY_DESTORTY_ARMY);
        soldierDic.Remove(soldier.Data.Id);
        soldier.PlayDestoryAnim(shop);
    }

    /// <summary>Removes a soldier who has been merged into another one, or is replaced.</summary>
    public void Remove(TSoldier soldier)
    {
        soldierDic.Remove(soldier.Data.Id);
        soldier.StateComp.Die(isKill: true);
    }

    public void ResetAllSoldier()
    {
        foreach (var soldier in soldierDic.Values) soldier.FightComp.Reset();
    }

    public void UpdateSoldierInfo(PropTypeEnum kind)
    {
        if (kind == PropTypeEnum.SOLDIER_ATTACK_SPEED_ADD) UpdateSoldierShootSpeed();
    }

    public void UpdateSoldierShootSpeed()
    {
        foreach (var soldier in soldierDic.Values)
        {
            if (CH<CR8Soldier>.I(soldier.Data.SpriteId) is { } row)
                soldier.Data.SetAttribute(SPRITE_SHOOT_SPEED, SpritePropUtils.GetSoldierShootSpeed(row));
            soldier.UpdateSpeed();
        }
    }

    public void RefreshAllComposeSoldier()
    {
        foreach (var soldier in soldierDic.Values) soldier.RefreshComposeColor();
    }

    /// <summary>Called when the castle has been upgraded. Raises all soldiers to at least the level that it trains.</summary>
    public void RefreshAllTrainSoldier()
    {
        int level = GetSoldierLevel();
        foreach (var soldier in soldierDic.Values.Where(soldier => soldier.Data.Level < level))
        {
            int id = CR8Soldier.IdOf(soldier.Data.SpriteSubType, level);
            if (soldier.Data.MapLandInfo is not { } land || CH<CR8Soldier>.I(id) is not { } row) continue;

            SpritePropUtils.UpdateSoldierData(soldier.Data, row, land, level);
            soldier.NewResetLevel(level);
        }
    }

    public void UpdateSoldierSkillByUnLock(Data.SkillData skillData)
    {
        foreach (var soldier in soldierDic.Values.Where(soldier => soldier.Data.SpriteSubType == skillData.SoldierType))
            soldier.LearnSkills();
    }

    public void ClearSoldier()
    {
        foreach (var soldier in soldierDic.Values) soldier.StateComp.Die(isKill: false);
        soldierDic.Clear();
    }

    /// <summary>Draws the kind of the next soldier from the fixed random sequence. Null if the level doesn't offer any.</summary>
    public int? GetRandomSoldier()
    {
        int[] weights = [.. Enumerable.Range(1, Kinds).Select(kind => kind == RemoveSolider ? 0 : GetSoldierTypeRandomValue(kind))];
        RemoveSolider = 0;

        // If the level only offers the first kind, it can be drawn again even if the player has just sold one.
        if (weights.Sum() == 0) weights[0] = GetSoldierTypeRandomValue(1);

        int drawn = RandomGameData.I.GetBuySoldierRandom();
        int sum = weights.Sum();
        return sum == 0 ? null : KindAt(drawn % sum, weights);
    }

    /// <summary>Returns the kind selected by this random number, according to the weights.</summary>
    static int KindAt(int drawn, int[] weights)
    {
        int kind = 1;
        foreach (int weight in weights)
        {
            if (drawn < weight) break;

            drawn -= weight;
            kind++;
        }

        return kind;
    }

    int GetSoldierTypeRandomValue(int kind) => kind switch
    {
        1 => Opensheet!.Soldier1Random,
        2 => Opensheet!.Soldier2Random,
        3 => Opensheet!.Soldier3Random,
        4 => Opensheet!.Soldier4Random,
        _ => 0,
    };

    void Buy(MapLandInfo land, CR8Opensheet price)
    {
        if (GetRandomSoldier() is not { } kind) return;

        int id = CR8Soldier.IdOf(kind, GetSoldierLevel());
        if (CH<CR8Soldier>.I(id) is not { } row || PlaceSoldier(row, land) is not { } soldier) return;

        Purse.TotalGold -= price.TrainMoney;
        LAdventure.I.Process.OnBuySoldier(row.Id, row.SoldierLevel, price.TrainMoney);
        EffectManager.I.GetIdleEffectInfo(EffectConst.MAP_SOLDIER_BRON).PlayEffect(soldier, land.GetLandPos());
        soldier.PlayMotion("soldier_bron");
        land.PlayLanding();
        GameAudio.PlayAudioInQ5R8(AudioConst.SOUND_SCENE_BUY);
    }

    static void OfferGold(long missing)
    {
        if (MenuOepnUtils.CheckFuncOpenState("Unlock_train_gold_supply"))
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD, (int)missing);
        else
            FloatTips.FloatKey("Field_purse_empty");
    }
}
