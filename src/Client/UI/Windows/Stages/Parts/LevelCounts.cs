using CurrencyGameData = Dizi.Game.Data.CurrencyGameData;

namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/BattleIn/Level")] LevelCounts counts;
}

/// <summary>Numbers of remaining units on both sides of a fight, and the gold gained from it.</summary>
public sealed class LevelCounts(SceneObject root) : LevelPart(root)
{
    /// <summary>Minimum speed at which the displayed gold counts up.</summary>
    const float GoldPerSecond = 100;

    /// <summary>Maximum duration of counting up, in seconds.</summary>
    const float MaxCountSeconds = .7f;

    const float CoinPulse = 1.5f;

    [PopupField("SelfCount/Text")] Text selfCountText;
    [PopupField("EnemyCount/Text")] Text enemyCountText;
    [PopupField("Coin/Icon")] Transform coin;
    [PopupField("Coin/Count")] Text goldText;

    int shownLoot;

    public override void OnFight()
    {
        UpdateSelfSpriteCount();
        enemyCountText.Value = $"{Level.AliveSpriteCount}";
        EndCounting();
        ShowLoot(CurrencyGameData.I.levelGold);
    }

    [PopupEvent(TEventType.UpdateSelfSpriteCount)]
    void UpdateSelfSpriteCount() => selfCountText.Value = $"{GameLevelMgr.I.playerArmy.AliveSpriteCount}";

    [PopupEvent(TEventType.UpdateEnemySpriteCount)]
    void UpdateEnemySpriteCount()
    {
        enemyCountText.Value = $"{Level.AliveSpriteCount}";
        CountUpTo(CurrencyGameData.I.levelGold);
    }

    void CountUpTo(int loot)
    {
        EndCounting();
        int from = shownLoot;
        if (loot <= from)
        {
            ShowLoot(loot);
            return;
        }

        float seconds = Math.Min((loot - from) / GoldPerSecond, MaxCountSeconds);
        Tween.Run(goldText, seconds, time => ShowLoot((int)float.Lerp(from, loot, time)));
        Tween.Scale(coin, new(CoinPulse, CoinPulse, 1), seconds / 2).Repeat(2, back: true);
    }

    void EndCounting()
    {
        Tween.KillAll(goldText);
        Tween.KillAll(coin);
        coin.LocalScale = Vector3.One;
    }

    void ShowLoot(int gold)
    {
        shownLoot = gold;
        goldText.Value = $"{gold}";
    }
}
