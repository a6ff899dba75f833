namespace Logic;

[Later("Level")]
public sealed class LAdventure : Ins<LAdventure>
{
    public bool IsAdventureAckBack { get; private set; }

    public void ClearAdventureAck() => IsAdventureAckBack = false;

    public void OnEnterGame()
    {
        MessageMgr.RegisterMsg<AdventureInfoAck>(this, OnInfo);
        MessageMgr.Send(new AdventureInfoReq());
    }

    public void StageFinish(bool pass, int nextStage, int numKillSoldier, int numKillHero, bool isSpecial, bool isAutoFight) =>
        MessageMgr.Send(new AdventureStageFinishReq
        {
            process = new() { pass = pass, curStage = Game.Data.GameData.I.LevelData.CurrGameLevel, killNum = { [1] = numKillSoldier, [2] = numKillHero } },
        });

    void OnInfo(AdventureInfoAck info)
    {
        Game.Data.GameData.I.LevelData.CurrGameLevel = info.curStage;
        if (IsAdventureAckBack) return;

        IsAdventureAckBack = true;
        Dizi.GameLevelMgr.I.Init();
        Dizi.InputMgr.I.Init();
        Dizi.TerrainMgr.I.Init();
    }
}
