using Game.Config;

namespace Cfg.G;

/// <summary>Levels beyond the file are like level 99, but soldiers have different prices.</summary>
public partial class CR8Opensheet
{
    /// <summary>Band of the first levels beyond the file, 100 to 109.</summary>
    const int FirstBand = 10;

    public override bool IsGenerateConfig => true;

    public override void GenerateConfig(int id)
    {
        var model = Tables.Get<CR8Opensheet>(MetaConst.LEVEL_MODEL);
        int band = id / MetaConst.BUILD_TOWER_MODEL_LEVEL;
        double rise = Math.Pow(band, MetaConst.TRAIN_MONEY_COEFFICIENT) * MetaConst.BUY_TOWER + band - FirstBand;
        double price = Math.Round(rise * 10 + MetaConfig.buildMoney);
        int[] weights = id > MetaConst.LEVEL_MODEL
            ? MetaConfig.SodierRandom
            : [model.Soldier1Random, model.Soldier2Random, model.Soldier3Random, model.Soldier4Random];

        InitOpensheetInfo(id, model.TdPosOpen, (int)Math.Min(price, MetaConfig.buildMoneyMax), band, model.SynthesisPosNum,
            weights[0], weights[1], weights[2], weights[3]);
    }

    public void InitOpensheetInfo(int id, List<int> towers, int price, int band, int mergeSlots, int bow, int fire, int ice, int poison)
    {
        Id = id;
        TdPosOpen = towers;
        TrainMoney = price;
        TrainLevel = band;
        SynthesisPosNum = mergeSlots;
        Soldier1Random = bow;
        Soldier2Random = fire;
        Soldier3Random = ice;
        Soldier4Random = poison;
    }
}
