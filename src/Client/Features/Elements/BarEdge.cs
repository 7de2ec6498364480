namespace Vela.Client;

/// <summary>The spark at the end of a bar, as long as its page is open.</summary>
sealed class BarEdge
{
    const int Spark = 34042;

    Ticket? _request;
    SceneObject? _spark;

    public void Show(UISlider bar, int order)
    {
        End();
        var ticket = Ticket.Renew(ref _request);
        UtilTools.InstantiateUIEffect(bar.handleRect.Alive()?.sceneObject, Spark, 1, default, order, effect =>
        {
            if (ticket.Take())
                _spark = effect;
            else
                UtilTools.DestroyEffect(effect, 0);
        });
    }

    public void End()
    {
        _request?.Close();
        UtilTools.DestroyEffect(_spark, 0);
        _spark = null;
    }
}
