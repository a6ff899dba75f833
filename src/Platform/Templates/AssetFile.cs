namespace Platform;

/// <summary>Reads files that don't contain a tree of nodes: materials, meshes, clips, animator controllers and data assets.</summary>
sealed class AssetFile(Element root, Mistakes mistakes)
{
    readonly Attributes attributes = new(root, mistakes);

    public bool IsAsset => root.IsComponent || root.Tag is "material" or "mesh" or "clip";

    public Resource? Read(string name)
    {
        Resource? asset = null;
        mistakes.Try(root.Origin, () => asset = root.Tag switch
        {
            "material" => Material(),
            "mesh" => Mesh(),
            "clip" => new ClipReader(mistakes).Clip(root, []),
            nameof(Animator) => new ClipReader(mistakes).Controller(root, name),
            _ => Data(),
        });
        return asset;
    }

    DataAsset Data()
    {
        var asset = (DataAsset)Activator.CreateInstance(Templates.GameClasses.Find(root.Tag, typeof(DataAsset)), nonPublic: true)!;
        new Fields(mistakes, null).Fill(asset, root);
        Frame.Guard(asset.Loaded);
        return asset;
    }

    Material Material()
    {
        string shader = attributes.Need("shader").Value;
        var material = new Material(Shader.Find(shader) ?? throw new TemplateException($"no shader \"{shader}\""));
        attributes.Use("texture", name => material.MainTexture = ShortNames.Load<Texture>(name));
        attributes.Use("repeat", text => material.MainTexture?.Repeat = Values.Flag(text));
        attributes.Use("color", name => material.Color = Theme.Color(name));
        attributes.Use("scale", text => material.TextureScale = Values.Pair(text));
        attributes.Use("offset", text => material.TextureOffset = Values.Pair(text));
        attributes.Use("queue", text => material.Queue = Values.Whole(text));

        foreach (string keyword in Values.Words(attributes.Text("keywords") ?? ""))
            material.Values.Switch(keyword, true);
        foreach (var setting in root.Settings.Where(setting => setting.Name.StartsWith('_')))
            attributes.Use(setting.Name, text => SetValue(material.Values, setting.Name, text));

        attributes.ReportUnused();
        return material;
    }

    static void SetValue(ShaderValues values, ShaderKey key, string text)
    {
        if (Values.IsNumber(text, out float number))
            values.Set(key, number);
        else if (text.Contains(' '))
            values.Set(key, new Vector4([.. Values.Numbers(text, 2, 3, 4), 0, 0]));
        else if (Theme.FindPicture(text) != null)
            values.Set(key, ShortNames.Load<Texture>(text));
        else
            values.Set(key, Theme.Color(text));
    }

    Mesh Mesh()
    {
        Vector3[] vertices = [.. Values.Split(attributes.Need("vertices").Value, '|').Select(vertex => Values.Triple(vertex))];
        int[] triangles = [.. Values.Words(attributes.Need("triangles").Value.Replace('|', ' ')).Select(Values.Whole)];
        if (triangles.Length % 3 != 0 || triangles.Any(corner => (uint)corner >= vertices.Length))
            throw new TemplateException($"each triangle needs three numbers from 0 to {vertices.Length - 1}");

        var mesh = new Mesh { Vertices = vertices, Triangles = triangles };
        attributes.Use("uv", text => mesh.Uv = ForEachVertex(text, Values.Pair));
        attributes.Use("colors", text => mesh.Colors = ForEachVertex(text, Theme.Color));
        attributes.ReportUnused();
        return mesh;

        T[] ForEachVertex<T>(string text, Func<string, T> read)
        {
            string[] items = Values.Split(text, '|');
            if (items.Length != vertices.Length)
                throw new TemplateException($"there are {vertices.Length} vertices, but {items.Length} values");
            return [.. items.Select(read)];
        }
    }
}
