using G4;

namespace Logic;

/// <summary>A city as seen from outside: its buildings on the ground, and people strolling between them.</summary>
public sealed class CityModel : Component
{
    const float FigureSize = .62f;

    static readonly string[] folk = ["archer1", "surgeon1", "shield1", "fire1"];
    static readonly string[] clothMaterials = ["mine", "ally", "other", "leader"];

    readonly List<Pedestrian> pedestrians = [];

    /// <summary>Size of a cell. Higher rows of the ground are further down in the picture.</summary>
    public Vector2 cell;

    /// <summary>The prototype of a building's picture.</summary>
    public SceneObject building;

    /// <summary>The prototype of a stroller: a figure of the map.</summary>
    public SceneObject figure;

    public int people = 8;

    public void Show(long owner, IEnumerable<BuildingDisplayInfo> buildings)
    {
        var city = LBuildingManager.GetCMController(owner);
        foreach (var info in buildings)
        {
            ShowBuilding(info);
            LBuildingManager.PlaceOnGrid(city, info.Id, info.CfgId, info.PosRect);
        }

        for (int number = 0; number < people; number++) pedestrians.Add(new Pedestrian(city, NewFigure(number)));
    }

    protected override void OnUpdate()
    {
        foreach (var stroller in pedestrians) Stand(stroller.Figure.SceneObject, stroller.Walk(Clock.Delta));
    }

    void ShowBuilding(BuildingDisplayInfo info)
    {
        var picture = building.Clone(SceneObject);
        string path = CH<CDisplayKey>.I(info.DisplayKey)?.Icon is { } icon ? $"Art/{icon}" : "";
        picture.Get<SpriteRenderer>().Picture = ResourceMgr.LoadSprite(path);
        picture.Active = true;

        var ground = info.PosRect;
        Stand(picture, new(ground.X + ground.Width / 2f, ground.Y + ground.Height));
    }

    /// <summary>Creates a person. Professions and colours alternate with the number.</summary>
    MapFigure NewFigure(int number)
    {
        var body = figure.Clone(SceneObject);
        body.Active = true;

        var material = ResourceMgr.LoadMaterial($"Assets/q5/Res/Map/Troop/{clothMaterials[number % clothMaterials.Length]}.mat");
        var person = body.Get<MapFigure>();
        person.SetAppearance(folk[number % folk.Length], material, FigureSize);
        return person;
    }

    /// <summary>Places an object. Objects further down are drawn in front of others.</summary>
    void Stand(SceneObject what, Vector2 place)
    {
        what.Transform.LocalPosition = new(place.X * cell.X, -place.Y * cell.Y, 0);
        foreach (var renderer in what.AllBelow<SpriteRenderer>()) renderer.SortingOrder = (int)(place.Y * 10);
    }

    /// <summary>A person who keeps walking to random places, with a rest at each of them.</summary>
    sealed class Pedestrian(CMCtrl city, MapFigure figure)
    {
        const float HalfCellsPerSecond = 3.5f;
        const int MaxDistance = 15;

        Vector2 place = PickFreeCell(city, null);
        float restTimeLeft = Dice.Between(0, 3000) / 1000f;

        List<CMWayPoint> way = [];
        int nextWaypoint;

        public MapFigure Figure => figure;

        bool HasArrived => nextWaypoint == way.Count;

        /// <summary>Moves the person and returns their position, in cells.</summary>
        public Vector2 Walk(float seconds)
        {
            if (HasArrived)
            {
                restTimeLeft -= seconds;
                if (restTimeLeft <= 0) StartWalk();
                return place;
            }

            var goal = new Vector2(way[nextWaypoint].X, way[nextWaypoint].Y) / 2;
            var toGoal = goal - place;
            float step = seconds * HalfCellsPerSecond / 2;
            figure.Play(FigureAction.Move, new(toGoal.X, 0, -toGoal.Y));
            if (toGoal.Length() > step)
            {
                place += Vector2.Normalize(toGoal) * step;
                return place;
            }

            place = goal;
            nextWaypoint++;
            if (HasArrived) Rest();
            return place;
        }

        void StartWalk()
        {
            var goal = PickFreeCell(city, place);
            if (city.FindPath((int)place.X, (int)place.Y, (int)goal.X, (int)goal.Y) is { } found)
            {
                way = found;
                nextWaypoint = 0;
            }
            else
            {
                Rest();
            }
        }

        void Rest()
        {
            restTimeLeft = Dice.Between(800, 3500) / 1000f;
            figure.Play(FigureAction.Stand, Vector3.Zero);
        }

        static Vector2 PickFreeCell(CMCtrl city, Vector2? near)
        {
            for (int tries = 0; tries < 100; tries++)
            {
                int x = Dice.Between(0, city.MapWidth), y = Dice.Between(0, city.MapHeight);
                bool isNear = near is not { } from || Vector2.Distance(from, new(x, y)) < MaxDistance;
                if (isNear && city.GetBuildingGridType(x, y) == CityGround.TCommon && city.BuildingAt(x, y) == null)
                    return new(x, y);
            }

            return near ?? Vector2.Zero;
        }
    }
}
