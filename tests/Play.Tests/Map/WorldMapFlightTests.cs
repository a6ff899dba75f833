using Skeln.Map;

namespace Testing;

public class WorldMapFlightTests
{
    static readonly Vector2 Pointer = new(300, 1300);

    [Fact]
    public void The_wheel_zooms_from_a_street_to_the_parchment_and_back_to_the_same_place() => WorldMap.Run(map =>
    {
        map.GoTo(2750, 3900, 16);
        for (int notch = 0; notch < 40 && map.Height < 7000; notch++) map.Game.Wheel(Pointer, -1);
        Assert.Equal(WorldMap.Parchment, map.Height);

        var place = Map.currentMap!.viewCenter.XZ;
        map.Game.Wheel(Pointer, 1);
        map.Game.Seconds(1);

        Assert.Equal(800, map.Height, .01f);
        Assert.InRange(Vector2.Distance(place, Map.currentMap.viewCenter.XZ), 0, 700);
    }, window: true);

    [Fact]
    public void Ten_flights_leave_no_more_objects_behind_than_one() => WorldMap.Run(map =>
    {
        Fly();
        var after = Count();
        for (int i = 0; i < 9; i++) Fly();
        Assert.Equal(after, Count());

        (int, int, int, int) Count()
        {
            var things = map.Map.frontLayer!.layerView!;
            return (map.Map.objectCount, things.pictureCount, things.pooledCount, map.Map.view.reusableSceneObjectPool.count);
        }

        void Fly()
        {
            foreach (var (x, z, height) in ((float, float, float)[])[
                (2330, 3560, 60), (3170, 2900, 400), (4400, 2500, 800), (2330, 3560, 14), (2330, 3560, 60),
            ])
                map.GoTo(x, z, height);
        }
    });

    [Fact]
    public void Without_a_time_budget_a_flight_ends_with_the_same_picture_only_later() => WorldMap.Run(map =>
    {
        var queues = map.Map.frameActionManager;
        int quick = Fly();
        string[] expected = Colors();

        map.GoTo(4400, 2500, 60);
        queues.maxExecuteTimePerFrame = 0;
        int slow = Fly();

        // If two trees stand side by side, either can be in front.
        int others = Colors().Zip(expected).Count(pair => pair.First != pair.Second);
        Assert.InRange(others, 0, expected.Length / 100);
        Assert.True(slow > quick, $"{slow} frames after {quick}");

        static string[] Colors()
        {
            const int step = 20;
            var picture = Snapshot.OfScreen();
            return
            [
                .. from x in Enumerable.Range(0, (int)Screen.Width / step)
                   from y in Enumerable.Range(0, (int)Screen.Height / step)
                   select picture[x * step, y * step],
            ];
        }

        int Fly()
        {
            MapCameraMgr.MoveCameraToTargetInstantly(map.Map.CalculateCameraPositionFromLookAtPosition(2330, 3560, 300, 0));
            int frames = 0;
            do
            {
                map.Game.Frames();
                frames++;
            }
            while (frames < 3 || !map.Map.frontLayer!.layerView!.IsComplete);

            map.GoTo(2330, 3560, 300);
            return frames;
        }
    }, window: true);
}
