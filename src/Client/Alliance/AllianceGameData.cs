namespace Game.Data;

/// <summary>Data about the player's alliance from the server.</summary>
public sealed class AllianceGameData : SessionIns<AllianceGameData>
{
    public AllianceWarGameData AllianceWarData { get; } = new();
    public AllianceTerritoryBuildingGameData TerritoryBuildingData { get; } = new();
    public AllianceMsgBoardGameData AlliancMsgBoardData => AllianceMsgBoardGameData.I;
    public AllianceHelpGameData AllianceHelp { get; } = new();

    public void Init()
    {
        AlliancMsgBoardData.Init();
        AlliancePropGameData.I.Init();
        AllianceGiftGameData.I.Init();
    }
}
