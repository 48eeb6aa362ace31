# What the client reads is made from the sources in content/ by tools/content.
