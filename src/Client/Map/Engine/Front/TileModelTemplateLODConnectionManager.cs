/*
 * Links objects of neighbouring levels of detail that stand at the same point, whatever their
 * type. CalculateLODConnections has to run before the lookup, and replaces the links of the
 * previous template. Other levels aren't linked, so asking from level 0 for level 2 gives -1.
 */
namespace Skeln.Map;

/// <summary>Finds the object on a tile that is at the same position in the next higher or lower level of detail.</summary>
public sealed class TileModelTemplateLODConnectionManager
{
    readonly Dictionary<(int Lod, int Index), List<(int Lod, int Index)>> sharedTemplates = [];

    public void CalculateLODConnections(ModelTemplate template)
    {
        sharedTemplates.Clear();
        for (int lod = 0; lod + 1 < template.lodCount; lod++)
        {
            var here = template.GetChildTemplateTransform(lod);
            var above = template.GetChildTemplateTransform(lod + 1);
            for (int i = 0; i < here.Count; i++)
            {
                int same = 0;
                while (same < above.Count && !IsTemplateConnected(here[i], above[same])) same++;
                if (same == above.Count) continue;

                // Stored in both directions, so the lookup works up and down. If objects 0 and 1
                // of level 0 both match object 4 of level 1, both lead to 4, but 4 leads back to
                // 0, which was added first.
                Connect((lod, i), (lod + 1, same));
                Connect((lod + 1, same), (lod, i));
            }
        }
    }

    /// <summary>Returns -1 if there is none.</summary>
    public int GetConnectedTemplateIndexInNextLOD(int curLODTemplateIndex, int curLOD, int nextLOD)
    {
        if (!sharedTemplates.TryGetValue((curLOD, curLODTemplateIndex), out var connected)) return -1;

        // An object of a middle level can have links to the level below and the one above, so the
        // level has to be compared.
        int place = connected.FindIndex(other => other.Lod == nextLOD);
        return place < 0 ? -1 : connected[place].Index;
    }

    static bool IsTemplateConnected(in ChildTemplateTransform here, in ChildTemplateTransform above) =>
        Utils.IsSamePoint(here.position, above.position);

    void Connect((int, int) from, (int, int) to) => sharedTemplates.GetOrAdd(from).Add(to);
}
