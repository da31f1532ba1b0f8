using Client.Res;

namespace Client.Core;

public partial class CommonConst
{
    public static void SetDecodeTextureThreadCount(int count) => TexDecoder.Instance.SetDecodeTextureThreadCount(count);
}
