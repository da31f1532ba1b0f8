using Client.World;
using EbonEngine;
using Google.Protobuf;
using SkiaSharp;

namespace Packer;

/// <summary>The bundles of one 2D map: its root object, map file, component list, minimap, tiles and masks.</summary>
sealed class MapBundles(string name, MapSource map)
{
    const string MaskShader = "J/Scene/SpriteMask";

    readonly record struct Tile(string Name, SKRectI Area, MaskPiece Mask);

    readonly Tile[] tiles = [.. TilesOf(map)];

    /// <summary>Each bundle's name and a function that builds its assets, the main asset first.</summary>
    public IEnumerable<(string Name, Func<EngineObject[]> Assets)> All()
    {
        // Any change of a map rebuilds all its tiles, and painting and encoding them is most of the work.
        var images = new Lazy<Dictionary<string, byte[]>>(() =>
            tiles.AsParallel().Select(tile => KeyValuePair.Create(tile.Name, map.Paint(tile.Area).EncodeWebP(map.Settings.Quality))).ToDictionary());
        yield return ($"2dmap/{name}", Root);
        yield return ($"2dmap/{name}Data", () => [new TextAsset(name, map.Grid.ToMapFile())]);
        yield return ($"2dmap/{name}Component", () => [new TextAsset(SceneConfigCache.ComponentAsset, Encode(map.Components))]);
        yield return ($"2dmap/{name}/{name}_minimap", () => [new TextAsset(name, Minimap())]);
        foreach (var (tile, _, mask) in tiles)
        {
            yield return ($"2dmap/{name}/{name}_{tile}", () => [new TextAsset($"{name}_{tile}", images.Value[tile])]);
            if (!mask.IsEmpty) yield return ($"2dmap/{name}/{name}_mask_{tile}", () => [mask.BuildTexture($"{name}_mask_{tile}")]);
        }
    }

    static IEnumerable<Tile> TilesOf(MapSource map)
    {
        for (int row = 0; row < map.Settings.Rows; row++)
            for (int column = 0; column < map.Settings.Columns; column++)
            {
                var area = map.Settings.AreaOf(column, row);
                yield return new(TerrainTile.NameOf(column, row), area, new MaskPiece(map, area));
            }
    }

    /// <summary>
    /// The map's top left corner is the world's origin, and its rows run towards -z. All renderers start disabled, and the client gives the
    /// tiles their mesh and material.
    /// </summary>
    EngineObject[] Root()
    {
        var root = GameObject.NewTemplate(name);
        var res = new GameObject("res", root.Transform);
        var masks = new GameObject("mask", root.Transform);
        _ = new GameObject("component", root.Transform);
        var material = new Material(Engine.Current.Shaders.FindBuiltIn(MaskShader)) { Name = "mask" };
        List<EngineObject> assets = [root, material];
        foreach (var (tile, area, mask) in tiles)
        {
            float pixels = map.Settings.Pixels;
            AddRenderer(res, tile, null).Transform.LocalPosition = new((area.Left + area.Right) / 2f / pixels, 0, -(area.Top + area.Bottom) / 2f / pixels);
            if (mask.IsEmpty) continue;
            var mesh = mask.BuildMesh(tile);
            AddRenderer(masks, tile, mesh).SharedMaterial = material;
            assets.Add(mesh);
        }
        return [.. assets];

        static MeshRenderer AddRenderer(GameObject parent, string name, Mesh? mesh)
        {
            var child = new GameObject(name, parent.Transform);
            child.Add<MeshFilter>().Mesh = mesh;
            var renderer = child.Add<MeshRenderer>();
            renderer.Enabled = false;
            return renderer;
        }
    }

    /// <summary>A quarter of the map's size, limited to the largest image that the client decodes.</summary>
    byte[] Minimap()
    {
        var settings = map.Settings;
        var whole = SKRectI.Round(SKRect.Create(settings.Size.Width * settings.Pixels, settings.Size.Height * settings.Pixels));
        return map.Paint(whole, Math.Min(0.25f, (float)MapSettings.LargestImage / Math.Max(whole.Width, whole.Height))).EncodeWebP(quality: 85);
    }

    static byte[] Encode(List<PrefabTransformInfoProto> records) => Message(list =>
    {
        foreach (var record in records)
        {
            list.WriteTag(1, WireFormat.WireType.LengthDelimited);
            list.WriteBytes(ByteString.CopyFrom(Message(fields => Write(record, fields))));
        }
    });

    static void Write(PrefabTransformInfoProto record, CodedOutputStream fields)
    {
        fields.WriteTag(1, WireFormat.WireType.Varint);
        fields.WriteInt32(record.hashkey);
        fields.WriteTag(2, WireFormat.WireType.LengthDelimited);
        fields.WriteString(record.name);
        int tag = 3;
        foreach (float value in (float[])[record.px, record.py, record.pz, record.rw, record.rx, record.ry, record.rz, record.sx, record.sy, record.sz])
        {
            fields.WriteTag(tag++, WireFormat.WireType.Fixed32);
            fields.WriteFloat(value);
        }
    }

    static byte[] Message(Action<CodedOutputStream> write)
    {
        var bytes = new MemoryStream();
        using (var output = new CodedOutputStream(bytes)) write(output);
        return bytes.ToArray();
    }
}
