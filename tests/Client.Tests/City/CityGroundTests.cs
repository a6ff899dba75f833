namespace Client.Tests;

public class CityGroundTests
{
    [Fact]
    public void A_building_occupies_its_cells_and_can_be_moved_over_them()
    {
        var city = CreateEmptyCity(10);
        var house = new CMRect(2, 2, 2, 2);

        Assert.True(city.PlaceBuilding(1, house, BuildingCollisionClass.Do, BuildingPathFindingClass.Do));
        Assert.False(city.PlaceBuilding(2, new(3, 3, 2, 2), BuildingCollisionClass.Do, BuildingPathFindingClass.Do));
        Assert.False(city.PlaceBuilding(2, new(9, 9, 2, 2), BuildingCollisionClass.Do, BuildingPathFindingClass.Do));
        Assert.True(city.PlaceBuilding(1, house with { X = 3 }, BuildingCollisionClass.Do, BuildingPathFindingClass.Do));

        Assert.Equal((null, 1), (city.BuildingAt(2, 2)?.Id, city.BuildingAt(4, 3)?.Id));
        Assert.True(city.RemoveBuilding(1));
        Assert.Null(city.BuildingAt(4, 3));
    }

    [Fact]
    public void Paths_lead_around_buildings_and_along_their_edges()
    {
        var city = CreateEmptyCity(10);
        Assert.Equal([new(0, 0), new(1, 1), new(2, 2)], city.FindPath(0, 0, 1, 1));

        // A building one cell wide doesn't block the way, and doesn't stop the others from blocking it.
        city.PlaceBuilding(1, new(0, 9, 1, 1), BuildingCollisionClass.Do, BuildingPathFindingClass.Do);
        city.PlaceBuilding(2, new(4, 1, 2, 8), BuildingCollisionClass.Do, BuildingPathFindingClass.Do);
        var way = city.FindPath(2, 5, 8, 5)!;

        Assert.Equal((new CMWayPoint(4, 10), new CMWayPoint(16, 10)), (way[0], way[^1]));
        Assert.DoesNotContain(way, point => point.X is > 8 and < 11 && point.Y is > 2 and < 17);
        Assert.All(way.Zip(way.Skip(1)), step =>
            Assert.True(Math.Abs(step.First.X - step.Second.X) <= 1 && Math.Abs(step.First.Y - step.Second.Y) <= 1));
    }

    [Theory]
    [InlineData(1, 1, 1, 1)] // already there
    [InlineData(0, 0, 10, 0)] // outside
    [InlineData(0, 0, 9, 9)] // behind the lake
    public void There_is_no_path_to_the_start_an_unreachable_cell_or_one_outside(int startX, int startY, int endX, int endY)
    {
        int[] ground = [.. Enumerable.Range(0, 100).Select(cell => cell / 10 == 5 ? CityGround.TDeadSpace : CityGround.TCommon)];
        Assert.Null(new CMCtrl(10, 10, ground).FindPath(startX, startY, endX, endY));
    }

    [Fact]
    public void The_recommended_place_covers_the_hotspot_unless_it_is_taken()
    {
        var city = CreateEmptyCity(10);
        var hotspot = new CMRect(4, 4, 1, 1);
        var size = new CMRect(0, 0, 2, 2);
        var everything = new CMRect(0, 0, 10, 10);
        Assert.True(city.GetRecommendedPlace(hotspot, size, everything) is { IsPlaceable: true, PlaceRect: var place }
            && place.IsContained(4, 4));

        city.PlaceBuilding(1, new(3, 3, 3, 3), BuildingCollisionClass.Do, BuildingPathFindingClass.Do);
        Assert.True(city.GetRecommendedPlace(hotspot, size, everything) is { IsPlaceable: true, PlaceRect: var beside }
            && !beside.IsContained(4, 4));
        Assert.Equal(new(false, new(4, 4, 2, 2)), city.GetRecommendedPlace(hotspot, size, new(3, 3, 3, 3)));
    }

    [Theory]
    [InlineData(1, 3948)]
    [InlineData(10, 3607)]
    [InlineData(11, 3571)]
    [InlineData(201, 441)]
    [InlineData(450, -27)]
    [InlineData(5001, 0)]
    public void The_weight_of_a_cell_decreases_with_its_distance(int squaredDistance, int weight) =>
        Assert.Equal(weight, CMHotspotGrid.WeightValue(squaredDistance));

    static CMCtrl CreateEmptyCity(int size) => new(size, size, [.. Enumerable.Repeat(CityGround.TCommon, size * size)]);
}
