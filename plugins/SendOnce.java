package requests;

import com.facebook.react.modules.network.OkHttpClientFactory;
import com.facebook.react.modules.network.OkHttpClientProvider;
import java.io.IOException;
import okhttp3.MediaType;
import okhttp3.OkHttpClient;
import okhttp3.Request;
import okhttp3.RequestBody;
import okio.BufferedSink;

/**
 * Android sends a request again by itself when the connection is cut before the answer: an entry would be on the server
 * twice, and nobody would know. A body that can be written only once keeps it from that. The app then learns of the
 * failure, and looks for the entry before it sends it again.
 */
public final class SendOnce implements OkHttpClientFactory {
  @Override
  public OkHttpClient createNewNetworkModuleClient() {
    // Given the app's context, the builder would add a cache: replies, entries and all, would lie on the disk.
    return OkHttpClientProvider.createClientBuilder()
        .addInterceptor(
            chain -> {
              Request request = chain.request();
              RequestBody body = request.body();
              if (body == null) return chain.proceed(request);
              return chain.proceed(request.newBuilder().method(request.method(), new OneShotBody(body)).build());
            })
        .build();
  }

  private static final class OneShotBody extends RequestBody {
    private final RequestBody body;

    OneShotBody(RequestBody body) {
      this.body = body;
    }

    @Override
    public MediaType contentType() {
      return body.contentType();
    }

    @Override
    public long contentLength() throws IOException {
      return body.contentLength();
    }

    @Override
    public void writeTo(BufferedSink sink) throws IOException {
      body.writeTo(sink);
    }

    @Override
    public boolean isOneShot() {
      return true;
    }
  }
}
