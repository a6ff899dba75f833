namespace Platform;

// The elements of the world: sprites, particles, cameras and walkable ground.
sealed partial class TemplateBuilder
{
    void MakeSprite(Draft node)
    {
        var sprite = node.Object.Add<SpriteRenderer>();
        var attributes = node.Attributes;
        sprite.Picture = PictureOf(node);
        ReadRenderer(sprite, attributes);
        attributes.Use("color", name => sprite.Color = Theme.Color(name));
        attributes.Use("flip", text => (sprite.FlipX, sprite.FlipY) = Flip(text));
    }

    void MakeParticles(Draft node)
    {
        var emitter = node.Object.Add<ParticleSystem>();
        var attributes = node.Attributes;
        emitter.Picture = PictureOf(node);
        emitter.Burst = attributes.Whole("burst") ?? 0;
        emitter.Rate = attributes.Number("rate") ?? (emitter.Burst > 0 ? 0 : emitter.Rate);
        ReadRenderer(emitter, attributes);
        attributes.Use("color", name => emitter.Color = Theme.Color(name));
        attributes.Use("length", text => emitter.Length = Values.Number(text));
        attributes.Use("loop", text => emitter.Loop = Values.Flag(text));
        attributes.Use("most", text => emitter.MaxParticles = Values.Whole(text));
        attributes.Use("life", text => emitter.Life = Values.Pair(text));
        attributes.Use("start", text => emitter.StartSize = Values.Pair(text));
        attributes.Use("speed", text => emitter.SpeedRange = Values.Pair(text));
        attributes.Use("spread", text => emitter.Spread = Values.Pair(text));
        attributes.Use("spin", text => emitter.Spin = Values.Numbers(text, 1, 2) is [var max] ? new(-max, max) : Values.Pair(text));
        attributes.Use("grow", text => emitter.Grow = Values.Numbers(text));
        attributes.Use("fade", text => emitter.Fade = Values.Numbers(text));
        attributes.Use("area", text => emitter.Area = Values.Pair(text));
        attributes.Use("pull", text => emitter.Pull = Values.Triple(text));
    }

    static void ReadRenderer(Renderer renderer, Attributes attributes)
    {
        attributes.Use("material", name => renderer.Material = ShortNames.Load<Material>(name));
        attributes.Use("sorting", name => renderer.SortingLayer = FindSortingLayer(name));
        attributes.Use("order", text => renderer.SortingOrder = Values.Whole(text));
    }

    void MakeCamera(Draft node)
    {
        var camera = node.Object.Add<Camera>();
        var attributes = node.Attributes;
        camera.Orthographic = attributes.Flag("ortho") ?? attributes.Take("half") != null;
        attributes.Use("half", text => camera.HalfHeight = Values.Number(text));
        attributes.Use("view", text => camera.FieldOfView = Values.Number(text));
        attributes.Use("near", text => camera.Near = Values.Number(text));
        attributes.Use("far", text => camera.Far = Values.Number(text));
        attributes.Use("depth", text => camera.Depth = Values.Number(text));
        attributes.Use("see", text => camera.Mask = LayerMask(Values.Split(text, ',')));
        if (attributes.Text("back") == "no")
            camera.Clear = CameraClear.Depth;
        else
            attributes.Use("back", name => camera.Background = Theme.Color(name));
    }

    /// <summary>"UI, SceneUI" stands for these two layers, "!UI" for all except that one.</summary>
    static int LayerMask(string[] names)
    {
        const int all = -1;
        int mask = names.All(name => name.StartsWith('!')) ? all : 0;
        foreach (string name in names)
        {
            if (name.StartsWith('!'))
                mask &= ~(1 << FindLayer(name[1..]));
            else
                mask |= 1 << FindLayer(name);
        }

        return mask;
    }

    /// <summary>Reads the outlines of walkable ground, and returns the tags that it has handled.</summary>
    string[] ReadSurface(NavSurface surface, Element element)
    {
        foreach (var outline in element.Children.Where(child => child.Tag is "area" or "hole"))
        {
            var attributes = new Attributes(outline, mistakes);
            mistakes.Try(outline.Origin, () =>
            {
                Vector2[] corners = [.. Values.Split(attributes.Need("points").Value, '|').Select(Values.Pair)];
                if (corners.Length < 3)
                    throw new TemplateException($"<{outline.Tag}> needs at least three corners");
                (outline.Tag == "area" ? surface.Areas : surface.Holes).Add(corners);
            });
            attributes.ReportUnused();
        }

        return ["area", "hole"];
    }
}
