/*
 * Checks which map tiles MapVisionTile reports as the view moves, and that a session's listeners
 * end with it. Tiles and listeners are static state, so both tests finish with Unload to leave
 * nothing for the next one.
 */
using Skeln.Map;

namespace Client.Tests;

public sealed class VisionTileTests
{
    [Fact]
    public void Each_vision_tile_is_reported_once_when_it_enters_and_once_when_it_leaves()
    {
        HashSet<int> seen = [];
        int ends = 0;
        // Add returns false for a tile already in the set and Remove for one that isn't, so a
        // repeated report fails right here.
        Action<int, bool> note = (tile, isSeen) => Assert.True(isSeen ? seen.Add(tile) : seen.Remove(tile));
        Action count = () => ends++;
        // Fifteen tiles of 480 per axis reach 7200, beyond the farthest view edge of 5999.5 + 1199
        // = 7198.5.
        for (int x = 0; x < 7200; x += 480)
            for (int z = 0; z < 7200; z += 480) MapVisionTile.OnAddObjectData(new(x, 0, z));

        MapVisionTile.Register(note, count);
        try
        {
            var random = new Random(3);
            for (int i = 0; i < 200; i++)
            {
                var view = new Rect(random.Next(0, 6000) + .5f, random.Next(0, 6000) + .5f, random.Next(1, 1200), random.Next(1, 1200));
                MapVisionTile.Update(view, lod: 3);
                Assert.All(seen, tile => Assert.True(view.Overlaps(SquareOf(tile))));
                Assert.Contains(MapVisionTile.OnAddObjectData(view.Center.OnGround), seen);
            }

            int before = ends;
            MapVisionTile.Update(new(0, 0, 10, 10), lod: 9);
            Assert.Equal(before, ends);
        }
        finally
        {
            MapVisionTile.UnRegister(note, count);
            MapVisionTile.Unload();
        }
    }

    [Fact]
    public void A_new_session_doesnt_notify_the_listeners_of_the_last_one()
    {
        int told = 0;
        MapVisionTile.Register((_, _) => told++, () => told++);
        MapVisionTile.OnAddObjectData(Vector3.Zero);
        // Nothing is unregistered first: Unload itself has to drop the listeners.
        MapVisionTile.Unload();

        MapVisionTile.OnAddObjectData(Vector3.Zero);
        MapVisionTile.Update(new(0, 0, 10, 10), lod: 3);
        MapVisionTile.Unload();

        Assert.Equal(0, told);
    }

    static Rect SquareOf(int tile)
    {
        // A tile index is z * 45 + x, so tile 47 lies at column 2, row 1.
        var corner = MapVisionTile.FromCoordinateToWorldPosition(tile % 45, tile / 45);
        return new(corner.X, corner.Z, 480, 480);
    }
}
