using System.Text.Json;

namespace Dizi.Game.Data;

/// <summary>
/// A small record that is stored on the device for each server and player. It is empty and can't be changed before <see cref="Init"/> is
/// called.
/// </summary>
public sealed class ServerGameData : SessionIns<ServerGameData>
{
    const string Game_Server_Data = "Game_Server_Data";
    const string NoRecord = "{}";

    DiziSyncData? record;
    string key = "";

    public void Init()
    {
        key = $"{Game_Server_Data}_{LoginMgr.I.loginData.serverid}_{LPlayer.I.PlayerID}";
        GetLocalData();
    }

    public void GetLocalData()
    {
        string json = GamePlayerPrefs.GetString(key);
        record = new();
        try
        {
            if (json != "") record = JsonSerializer.Deserialize<DiziSyncData>(json) ?? record;
        }
        catch (JsonException failure)
        {
            D.Error($"{failure.Message}, \njson => {json}");
        }
    }

    public void SetLocalData()
    {
        if (record != null) GamePlayerPrefs.Set(key, JsonSerializer.Serialize(record));
    }

    public void CleanServerData()
    {
        record = null;
        GamePlayerPrefs.Set(key, NoRecord);
    }

    public List<FormationData>? GetFormation() =>
        record?.Formation.ConvertAll(cell => new FormationData { PosId = cell.PosId, ArmyId = cell.ArmyId });
    public int GetWatchAdsCount() => record?.WatchAdsCount ?? 0;
    public long GetLastWatchAdsTimeStamp() => record?.LastWatchAdsTimeStamp ?? 0;
    public int GetCurTutorialStep() => record?.CurTutorialStep ?? 0;
    public long GetExtraGold() => record?.ExtraGold ?? 0;
    public long GetExtraDiamond() => record?.ExtraDiamond ?? 0;

    public void UpdateExtraGoldAndDiamond(long gold, long diamond) => Change(data =>
    {
        data.ExtraGold += gold;
        data.ExtraDiamond += diamond;
    });

    /// <summary>
    /// Adds the formation to the settings, but doesn't write them to the disk. That would slow down every draw, and isn't necessary, since
    /// the server has the original.
    /// </summary>
    public void UpdataFormationData(List<FormationData> cells)
    {
        if (record is null) return;

        record.Formation = cells.ConvertAll(cell => new Cell(cell.PosId, cell.ArmyId));
        KeyStore.Set(GamePlayerPrefs.GetKey(key), JsonSerializer.Serialize(record));
    }

    public void UpdateWatchAdsCount(int count) => Change(data => data.WatchAdsCount = count);
    public void UpdateLastWatchAdsTime(long timeStamp) => Change(data => data.LastWatchAdsTimeStamp = timeStamp);
    public void UpdateTutorialStep(int step) => Change(data => data.CurTutorialStep = step);

    void Change(Action<DiziSyncData> change)
    {
        if (record is null) return;

        change(record);
        SetLocalData();
    }

    sealed class DiziSyncData
    {
        public long ExtraGold { get; set; }
        public long ExtraDiamond { get; set; }
        public List<Cell> Formation { get; set; } = [];
        public long LastWatchAdsTimeStamp { get; set; }
        public int WatchAdsCount { get; set; }
        public int CurTutorialStep { get; set; }
    }

    sealed record Cell(int PosId, int ArmyId);
}
