using Skeln.Map;

namespace UI;

public sealed partial class UIMainPopup
{
    [PopupField("content/MarList")] public HudTroops Troops;

    /// <summary>The map stands. What the player owns there is asked for, so that it is known before the first visit.</summary>
    public void InitMainMap()
    {
        const float width = 48, depth = 97;
        LMapEntityManager.RequestWildMapView(LPlayer.I.GetMainCityPosition(), width, depth, lod: 0);
        MessageMgr.Send(new PlayerMapUnitsReq());

        // The land around the city is made ready in the background.
        MapMgr.LateUpdate();
    }
}

/// <summary>The list of marching line-ups, and sending one.</summary>
[Later("Map")]
public sealed class HudTroops(SceneObject root) : HudPart(root);
