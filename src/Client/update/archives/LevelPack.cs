namespace Client.Update;

/// <summary>A pack of resources for players of a level.</summary>
public class LevelPack
{
    public class Md5
    {
        public string md5 = "";
    }

    public int level;
    /// <summary>Bytes.</summary>
    public int size;
    public string type = "";
    public Dictionary<string, Md5> list = [];
}
