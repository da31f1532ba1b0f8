namespace Client.Toolkit;

/// <summary>A widget that names atlases, whether it has them or not.</summary>
interface IAtlasUser
{
    bool UsesAtlas(string name);
    /// <summary>For an atlas that can be loaded now, after an earlier request has failed.</summary>
    void RequestAtlasAgain();
}
