using Skeln.Map;

namespace UI;

/// <summary>
/// Tools for map artists: switches for layers, rendering statistics, the speed of time, the contents of each zoom level, and screenshots.
/// </summary>
[Popup("Public/GM/UIDebugGraphic")]
public sealed class UIDebugGraphic : HistoricPopup
{
    const float MaxTimeScale = 4;
    const float RefreshInterval = .5f;

    [PopupField("Root/Graphic/Costs")] Text costs;
    [PopupField("Root/Graphic/Layers/Item")] SceneObject switchTemplate;
    [PopupField("Root/Graphic/Speed/Slider")] Slider speed;
    [PopupField("Root/Graphic/SpeedValue")] Text speedValue;
    [PopupField("Root/Levels")] UIDebugLevels levels;
    [PopupField("Root/Capture")] UIDebugCapture capture;

    readonly List<SceneObject> switches = [];
    ToggleGroup? craters;

    /// <summary>Frame and time at which the frame rate was last calculated.</summary>
    (int Frame, float Time) counted;

    /// <summary>No overlay, since the map has to stay visible.</summary>
    public override PopupOverlayType OverlayType => PopupOverlayType.None;

    protected override void OnLoad()
    {
        switchTemplate.Active = false;
        craters = switchTemplate.Parent!.Add<ToggleGroup>();
        speed.Min = 0;
        speed.Max = MaxTimeScale;
        speed.Changed = value =>
        {
            Clock.Scale = value;
            speedValue.Value = $"x{value:0}";
        };
        sceneObject.Child("Root/Graphic/Speed/BtnReduce").OnEachClick(() => speed.Value--);
        sceneObject.Child("Root/Graphic/Speed/BtnAdd").OnEachClick(() => speed.Value++);
    }

    protected override void OnShown()
    {
        speed.Value = Clock.Scale;
        speedValue.Value = $"x{speed.Value:0}";
        ShowSwitches();
        capture.Refresh();
        counted = (Clock.Frame - 1, Clock.RealTime - Clock.RealDelta);
        ShowPerformance();
        Every(RefreshInterval, ShowPerformance);
    }

    void ShowPerformance()
    {
        var renderers = MapMgr.MapRoot.Alive?.AllBelow<Renderer>(inactive: true) ?? [];
        int drawn = renderers.Count(renderer => renderer.IsRunning);
        float fps = (Clock.Frame - counted.Frame) / Math.Max(.001f, Clock.RealTime - counted.Time);
        counted = (Clock.Frame, Clock.RealTime);
        costs.Value = $"{fps:0} / {App.TargetFrameRate} fps   {drawn} / {renderers.Length} renderers   "
            + $"height {MapCameraMgr.currentCameraHeight:0.##} / {MapMgr.GetMapCameraMaxHeight():0} (LOD {MapMgr.CurrentLod})";
        costs.Color = Color.Parse(drawn switch
        {
            <= 100 => "#52773F",
            <= 200 => "#9C6742",
            _ => "#CB3A2D",
        });
        levels.Refresh();
    }

    /// <summary>Creates the switches for the map's layers, debug displays, buildings and craters, and one for the main screen.</summary>
    void ShowSwitches()
    {
        foreach (var shown in switches) shown.Destroy();
        switches.Clear();
        AddLayers();
        AddDebugDisplays();
        AddBuildings();
        if (UIMainPopup.I is { } hud)
            AddSwitch("HUD", hud.sceneObject.Active, on => hud.sceneObject.Active = on);
        AddCraters();
    }

    void AddLayers()
    {
        for (int i = 0; i < Map.currentMap?.GetMapLayerCount(); i++)
        {
            var layer = Map.currentMap!.GetMapLayer(i)!;
            if (layer.sceneObject.Alive?.FindBelow<Renderer>(inactive: true) != null)
                AddSwitch(layer.name!.Replace("Layer", ""), layer.active, on => layer.active = on);
        }

        var land = MapMgr.MapRoot.Alive?.Child("Land");
        if (land != null) AddSwitch("Land", land.Active, on => land.Active = on);
        if (MapMgr.MapRoot.Alive?.FindBelow<MapCloudManager>() is { } sheet)
            AddSwitch("Clouds on water", sheet.IsActive, sheet.SetActive);
        foreach (string name in (ReadOnlySpan<string>)[MapCoreDef.MAP_LAYER_NODE_TERRITORY, "LayerCloud"])
            AddSwitch(name.Replace("Layer", ""), MapMgr.IsLayerVisible(name), on => MapMgr.SetLayerVisible(name, on));
    }

    /// <summary>Adds switches for the debug displays of the map's levels of detail, its queues and its centre.</summary>
    void AddDebugDisplays()
    {
        if (Map.currentMap is not { } map) return;

        if (map.blendTerrainLayer is { } ground)
            AddDebugDisplay<BlendTerrainLayerDataDebug>("LOD and view", ground.sceneObject, aid => aid.layerData = ground.layerData);
        AddDebugDisplay<FrameActionDebugger>("Queues", map.root, aid => aid.manager = map.frameActionManager);
        AddSwitch("Middle", map.view.viewCenter.Active, map.view.SetViewCenterActive);
    }

    /// <summary>Adds switches for altars, for buildings that alliances fight over, and for limiting those to the squares in view.</summary>
    void AddBuildings()
    {
        var buildings = LRandomMapBuilding.I;
        AddSwitch("Vision tiles", MapVisionTile.Debug, VisionTileDebug.Set);
        AddSwitch("Altars", buildings.enable, on =>
        {
            buildings.enable = on;
            RMap.ReloadView();
        });
        AddSwitch("War buildings", !buildings.closeServerWarBuilding, on =>
        {
            buildings.closeServerWarBuilding = !on;
            RMap.ReloadView();
        });
    }

    /// <summary>Adds switches for two crater models, to compare them on the map.</summary>
    void AddCraters()
    {
        var borders = Map.currentMap?.circleBorderLayer;
        if (borders?.GetBorderTemplatePath() == null) return;

        foreach (string model in (ReadOnlySpan<string>)["A", "B"])
        {
            string path = $"Assets/q5/Res/Map/MapCrater/Template/WLD_Crater_{model}_lod0.template";
            AddSwitch($"Crater {model}", borders.GetBorderTemplatePath() == path, on =>
            {
                if (on) MapMgr.ReplaceTemplate(borders.GetBorderTemplatePath()!, path);
            }).ToggleGroup = craters;
        }
    }

    void AddDebugDisplay<T>(string title, SceneObject? parent, Action<T> fill) where T : Component, new() =>
        AddSwitch(title, parent.Alive?.FindBelow<T>() != null, on =>
        {
            if (on)
                fill(new SceneObject(title, parent).Add<T>());
            else
                parent.Alive?.FindBelow<T>().Alive?.SceneObject.Destroy();
        });

    Toggle AddSwitch(string title, bool isOn, Action<bool> change)
    {
        var added = switchTemplate.Clone(switchTemplate.Parent);
        added.Name = title;
        added.Active = true;
        added.Get<Text>("Text").Value = title;
        var check = added.Get<Toggle>("Check");
        check.On = isOn;
        check.Changed = change;
        switches.Add(added);
        return check;
    }
}
