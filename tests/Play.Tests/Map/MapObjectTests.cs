using Skeln.Map;

namespace Testing;

public class MapObjectTests
{
    const string Template = "Assets/Res/map/ground/land.template";

    [Fact]
    public void An_object_has_a_model_only_while_visible_and_returns_it_to_the_pool() => WorldMap.Run(map =>
    {
        int shown = LandTile.Shown;
        var data = new Objects(new(50, "Things", 1, 1, 7200, 7200, GridType.Rectangle, default));
        var view = new ObjectsView(data);
        data.SetObjectActiveStateChangeCallback(view.OnObjectActiveStateChange);
        var template = map.Map.GetOrCreateModelTemplate(51, Template, false, false);
        var thing = new ModelData(
            51, ObjectFlag.kAddToObjectList, new(10, 0, 20), Quaternion.Identity, Vector3.One, template, calculateBounds: false);
        Assert.True(data.AddObjectData(thing));
        Assert.False(data.AddObjectData(thing));

        (int, SceneObject?) come = default, left = default;
        List<object> met = [];
        map.Map.MapObjectAddEvent += met.Add;
        map.Map.MapObjectLODChangeEvent += met.Add;
        map.Map.MapObjectLoadEvent += (_, id, shown) => come = (id, shown);
        map.Map.MapObjectUnloadEvent += (_, id, shown) => left = (id, shown);
        data.SetObjectActive(thing, true, 0);
        var model = view.GetObjectView(51)!.transform!.SceneObject;
        Assert.Equal((51, model), come);
        data.SetObjectPosition(51, new(30, 0, 40));
        Assert.Equal((shown + 1, new Vector3(30, 0, 40)), (LandTile.Shown, model.Transform.Position));

        data.SetObjectActive(thing, false, 0);
        Assert.Equal(shown, LandTile.Shown);
        Assert.Null(view.GetObjectView(51)!.transform);

        // The same model returns from the pool.
        data.SetObjectActive(thing, true, 0);
        Assert.Same(model, view.GetObjectView(51)!.transform!.SceneObject);
        view.SetZoom(1, lodChanged: false);
        Assert.Equal([thing, view.GetObjectView(51)!], met);

        data.RemoveObjectData(51);
        Assert.True(view.RemoveObjectView(51));
        Assert.Equal((51, model), left);
        map.Game.Frames();
        Assert.Equal((shown, null), (LandTile.Shown, map.Map.FindObject(51)));
        view.OnDestroy();
    });

    sealed class ObjectsView(Objects data) : MapObjectLayerView(data, asyncLoading: false)
    {
        protected override MapObjectView CreateObjectView(IMapObjectData data) => new ModelView(data, this);
    }

    sealed class Objects(MapLayerDataHeader header) : MapObjectLayerData(header, null)
    {
        public override IMapObjectData? FindObjectAtPosition(Vector3 pos, float radius) => null;
        public override void GetObjectInBounds(Rect bounds, List<IMapObjectData> found) { }
        public override void RefreshObjectsInViewport() { }
        public override bool UpdateViewport(Rect newViewport, float newZoom) => false;
        protected override bool IsAbleToAdd(IMapObjectData objectData) => true;
        protected override void OnAddObjectData(IMapObjectData objectData) { }
        protected override void OnRemoveObjectData(IMapObjectData objectData) { }
    }
}
