using Engine.Content;
using SharpGLTF.Schema2;
using SharpGLTF.Validation;

namespace Engine.Models;

/// <summary>Reads a binary glTF file as a template; its meshes, materials and clips are further assets of the file.</summary>
internal sealed class ModelReader : IAssetReader
{
    public IEnumerable<string> Extensions => [".glb"];

    public Asset Read(AssetFile file)
    {
        // Checking every vertex of a map would take longer than all the rest of its loading.
        var model = ModelRoot.ParseGLB(file.Bytes, new ReadSettings { Validation = ValidationMode.Skip });
        var notes = model.LogicalAnimations.Count > 0 ? file.TryInclude($"./{file.Stem}.json")?.Data : null;
        foreach (var animation in model.LogicalAnimations)
        {
            file.Add(ClipBuilder.Build(animation, notes?[animation.Name]));
        }

        return new Template(new TreeBuilder(file).Build(model));
    }
}
