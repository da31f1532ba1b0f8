namespace EbonEngine;

/// <summary>The enabled clip players. Animated values may enable or disable players during the iteration.</summary>
sealed class ClipPlayerList
{
    readonly List<ClipPlayer?> players = [];
    int holes;

    public void Add(ClipPlayer player)
    {
        player.ListIndex = players.Count;
        players.Add(player);
    }

    public void Remove(ClipPlayer player)
    {
        players[player.ListIndex] = null;
        holes++;
    }

    public void Step()
    {
        if (holes > 0) CloseHoles();
        for (int i = 0; i < players.Count; i++)
            try { players[i]?.Step(); }
            catch (Exception e) { Log.Exception(e, players[i]); }
    }

    /// <summary>Poses the players that were started or rebound during the late updates.</summary>
    public void TakeFirstPoses()
    {
        for (int i = 0; i < players.Count; i++)
            try { players[i]?.TakeFirstPose(); }
            catch (Exception e) { Log.Exception(e, players[i]); }
    }

    void CloseHoles()
    {
        players.RemoveAll(static player => player is null);
        for (int i = 0; i < players.Count; i++) players[i]!.ListIndex = i;
        holes = 0;
    }
}
