using Client.Core;
using EbonEngine;

namespace Client.Diag;

/// <summary>For test scenes: writes a sample message in the protobuf wire format, reads it back and logs it.</summary>
sealed partial class ProtolBufTest : ScriptBehaviour
{
    protected override void OnStart()
    {
        var sample = new TestObject
        {
            StringAttr1 = "string 1", StringAttr2 = "string 2", IntAttr = 300, LongAttr = 1, DecimalAttr = 34.10091m, FloatAttr = 12.3f,
            ArrayAttr = [600, -9, 0], ListAttr = ["string 3", "string 5"],
            EmbeddedAttr = new() { Attr1 = "string 6", Attr2 = new(2010, 2, 1), Attr3 = false, Attr4 = 8, Attr5 = -63 },
        };
        byte[] bytes = sample.ToBytes();
        Directory.CreateDirectory(Locations.Writable("_Resource"));
        File.WriteAllBytes(Locations.Writable("_Resource/_effect_info.bytes"), bytes);
        Log.Info("Create scene effect info success!!");
        Log.Info(TestObject.Parse(bytes).ToString());
    }
}
