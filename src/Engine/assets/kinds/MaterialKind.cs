/*
 * Stores a material as its shader, render queue, keywords and properties. The shader is written as
 * a link and also by name, so that one outside the bundle can still be found. Before each
 * property's value stands a type byte that tells the reader what follows.
 */
using System.Numerics;

namespace EbonEngine;

sealed class MaterialKind() : AssetKind<Material>("material")
{
    /// <summary>
    /// These numbers are part of the file format: changing one would make existing bundles read
    /// wrongly.
    /// </summary>
    const byte Vector = 0, Matrix = 1, TextureLink = 2;

    protected override Material ReadAsset(string name, BoundedReader file, AssetBundle bundle)
    {
        // Fall back to the name if the shader is not in an open bundle: it may be built in.
        var linked = bundle.Linked<Shader>(file);
        string shaderName = file.Text();
        // The flag tells whether a queue number follows; without one the queue stays null.
        var material = new Material(linked ?? Shader.Find(shaderName)) { Name = name, RenderQueue = file.Bool() ? file.Int() : null };
        for (int left = file.Count(); left > 0; left--) material.Keywords.Add(file.Text());
        for (int left = file.Count(smallestElement: 2); left > 0; left--)
        {
            PropertyId id = file.Text();
            byte type = file.Value<byte>();
            if (type == Vector) material.Set(id, file.Value<Vector4>());
            else if (type == Matrix) material.Set(id, file.Value<Matrix4x4>());
            else if (type == TextureLink) material.Set(id, bundle.Linked<Texture>(file));
            else throw file.Damaged($"there is no property type {type}");
        }
        return material;
    }

    protected override void WriteAsset(Material asset, BoundedWriter file, BundleWriter bundle)
    {
        // A shader that the bundle does not know is written as a null link, which leaves the
        // reader with the name.
        bundle.Link(file, bundle.Knows(asset.Shader) ? asset.Shader : null);
        file.Text(asset.Shader.Name);
        file.Bool(asset.RenderQueue is not null);
        if (asset.RenderQueue is { } queue) file.Int(queue);

        // Sorted, so that equal sets of keywords give equal bytes whatever order they were added
        // in.
        string[] keywords = [.. asset.Keywords.Order(StringComparer.Ordinal)];
        file.Count(keywords.Length);
        foreach (string keyword in keywords) file.Text(keyword);

        var values = asset.Properties;
        file.Count(values.Count);
        for (int i = 0; i < values.Count; i++)
        {
            file.Text(values.IdAt(i).Name);
            object? reference = values.ReferenceAt(i);
            // A property without a reference object is a vector. A matrix, for example, writes its
            // name, then 1, then its value.
            file.Value(reference switch { null => Vector, PropertySet.MatrixBox => Matrix, _ => TextureLink });
            if (reference is PropertySet.MatrixBox box) file.Value(box.Value);
            else if (reference is Texture texture) bundle.Link(file, texture);
            else file.Value(values.VectorAt(i));
        }
    }
}
