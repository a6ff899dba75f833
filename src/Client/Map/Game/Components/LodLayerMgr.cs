using Skeln.Map;

namespace Skeln;

/// <summary>A list of zoom thresholds, from low to high. The current level is the number of thresholds reached.</summary>
public sealed class LodData
{
    public string name = "";
    public List<float> LodInfo = [];

    public int curLod { get; internal set; }
}

/// <summary>Fires an event when the zoom of the map reaches another level in one of the lists.</summary>
public sealed class LodLayerMgr : Component
{
    public List<LodData> lodList = [];

    static LodLayerMgr? instance;

    /// <summary>Fired with the name of the list and its new level.</summary>
    public event Action<string, int>? ChangeEvent;

    public static LodLayerMgr? Create(string assetPath) =>
        instance = instance.Alive ?? ResourceMgr.LoadSceneObject(assetPath).Alive?.Find<LodLayerMgr>();

    public int GetCurLod(string type) => lodList.Find(list => list.name == type)?.curLod ?? 0;

    public void ChangeZoom(float zoom)
    {
        foreach (var list in lodList)
        {
            int band = list.LodInfo.Count(threshold => zoom >= threshold);
            if (band == list.curLod) continue;

            list.curLod = band;
            ChangeEvent?.Invoke(list.name, band);
        }
    }

    protected override void OnStart() => MapMgr.ZoomChangeEvent += ChangeZoom;

    protected override void OnDestroy() => MapMgr.ZoomChangeEvent -= ChangeZoom;
}
