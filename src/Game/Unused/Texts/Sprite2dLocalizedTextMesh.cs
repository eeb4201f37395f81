using vorel.Utils.Text;

namespace vorel.sprites2d;

public sealed class Sprite2dLocalizedTextMesh : ILocalizedTextMesh
{
    protected override ITextMesh GetTargetTextMesh() =>
        new Sprite2dTextMeshContainer(Find<UiText>() ?? throw new InvalidOperationException($"\"{Name}\" has no UiText to write to"));
}
